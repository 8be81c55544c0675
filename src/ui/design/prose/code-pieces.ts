/*
 * Splits source code into coloured stretches, with grammars that are loaded on demand. `splitCode`
 * is synchronous and gives undefined until `loadCodeLanguage` has put the highlighter into the
 * module's `refractor` and registered the grammar, so a caller loads first and then splits again.
 * Both turn what the writer typed into a key of `languages` by `nameOf`, and so agree on what is
 * known. The highlighter's tree is flattened into a list in the order of the text.
 */
import type { RootContent } from 'hast';
import type { Refractor, Syntax } from 'refractor/core';
import { codeColors } from './code-colors.css.ts';

/** A stretch of code in one colour. */
export interface CodePiece {
  /**
   * Grows while the pieces are collected, as neighbours of the same kind are joined.
   */
  text: string;
  /** A key of `codeColors`; absent for what has the colour of the text. */
  kind?: string | undefined;
}

/** Characters. Longer code would hold up who writes in it. */
const mostCharacters = 50_000;

/** Undefined where the code has no colours: its language is unknown, or hasn't been loaded. */
export function splitCode(code: string, language: string): CodePiece[] | undefined {
  const name = nameOf(language);
  // The length is checked before any highlighting, so 50,000 characters still get colours and
  // 50,001 don't, even with the language loaded.
  if (!name || !refractor?.registered(name) || code.length > mostCharacters) return undefined;
  const pieces: CodePiece[] = [];
  collectPieces(refractor.highlight(code, name).children, undefined, pieces);
  return pieces;
}

/**
 * Shared by all callers and empty until a first language has loaded, which keeps the highlighter
 * itself out of the initial import.
 */
let refractor: Refractor | undefined;

/** Answers whether `splitCode` knows the language now. */
export async function loadCodeLanguage(language: string): Promise<boolean> {
  const name = nameOf(language);
  if (!name) return false;
  if (refractor?.registered(name)) return true;
  try {
    // Both imports start together, and `refractor` is set after both have succeeded. If either
    // fails, the languages registered before stay usable, and a later call tries again.
    const [core, syntax] = await Promise.all([import('refractor/core'), languages[name]()]);
    refractor = core.refractor;
    refractor.register(syntax.default);
    return true;
  } catch {
    // Code can be read without colours, too.
    return false;
  }
}

function collectPieces(
  nodes: readonly RootContent[],
  outerKind: string | undefined,
  pieces: CodePiece[],
): void {
  for (const node of nodes) {
    if (node.type === 'element') {
      // A class name may be a list, a single value or absent. Absent becomes the text 'undefined',
      // which is no key of `codeColors`.
      const names = [node.properties.className].flat().map(String);
      // The first known name wins: `['token', 'keyword']` gives `keyword`. An element without a
      // known name passes on the kind around it.
      const kind = names.find((name) => Object.hasOwn(codeColors, name)) ?? outerKind;
      collectPieces(node.children, kind, pieces);
    } else if (node.type === 'text') {
      const last = pieces.at(-1);
      // Joining keeps the list short: 'a' and 'b', both of kind `string`, become one piece 'ab'.
      if (last && last.kind === outerKind) last.text += node.value;
      else pieces.push({ text: node.value, kind: outerKind });
    }
  }
}

/** Each is a file of its own. */
const languages = {
  bash: () => import('refractor/bash'),
  c: () => import('refractor/c'),
  cpp: () => import('refractor/cpp'),
  csharp: () => import('refractor/csharp'),
  css: () => import('refractor/css'),
  dart: () => import('refractor/dart'),
  diff: () => import('refractor/diff'),
  docker: () => import('refractor/docker'),
  go: () => import('refractor/go'),
  graphql: () => import('refractor/graphql'),
  ini: () => import('refractor/ini'),
  java: () => import('refractor/java'),
  javascript: () => import('refractor/javascript'),
  json: () => import('refractor/json'),
  jsx: () => import('refractor/jsx'),
  kotlin: () => import('refractor/kotlin'),
  lua: () => import('refractor/lua'),
  makefile: () => import('refractor/makefile'),
  markdown: () => import('refractor/markdown'),
  markup: () => import('refractor/markup'),
  perl: () => import('refractor/perl'),
  php: () => import('refractor/php'),
  powershell: () => import('refractor/powershell'),
  python: () => import('refractor/python'),
  r: () => import('refractor/r'),
  ruby: () => import('refractor/ruby'),
  rust: () => import('refractor/rust'),
  scala: () => import('refractor/scala'),
  scss: () => import('refractor/scss'),
  sql: () => import('refractor/sql'),
  swift: () => import('refractor/swift'),
  toml: () => import('refractor/toml'),
  tsx: () => import('refractor/tsx'),
  typescript: () => import('refractor/typescript'),
  yaml: () => import('refractor/yaml'),
} satisfies Record<string, () => Promise<{ default: Syntax }>>;

type Language = keyof typeof languages;

/** What else people write behind the three ticks. */
const otherNames: Readonly<Record<string, Language>> = {
  'c#': 'csharp',
  'c++': 'cpp',
  cjs: 'javascript',
  console: 'bash',
  cs: 'csharp',
  dockerfile: 'docker',
  golang: 'go',
  h: 'c',
  hpp: 'cpp',
  html: 'markup',
  js: 'javascript',
  json5: 'json',
  jsonc: 'json',
  kt: 'kotlin',
  make: 'makefile',
  md: 'markdown',
  mjs: 'javascript',
  patch: 'diff',
  postgresql: 'sql',
  ps1: 'powershell',
  py: 'python',
  rb: 'ruby',
  rs: 'rust',
  sh: 'bash',
  shell: 'bash',
  svg: 'markup',
  ts: 'typescript',
  xml: 'markup',
  yml: 'yaml',
  zsh: 'bash',
};

function nameOf(language: string): Language | undefined {
  const name = language.toLowerCase();
  // `hasOwn` keeps inherited names such as 'constructor' from passing as a language. 'C++' is
  // lowercased, isn't found here, and becomes `cpp` by `otherNames`.
  if (Object.hasOwn(languages, name)) return name as Language;
  return Object.hasOwn(otherNames, name) ? otherNames[name] : undefined;
}
