import type { Plugin } from 'vite';
import { readCatalogs } from '../../src/i18n/catalog-files.ts';

/**
 * Gives each file of a build the English texts that its code names, so that no page and no thread holds all
 * texts. Code names a text by a plain string or by one with gaps, such as `greeting_${time}`.
 */
export function textsOfChunks(): Plugin {
  const { en } = readCatalogs();
  const allKeys = Object.keys(en);
  const keysOfModule = new Map<string, ReadonlySet<string>>();
  return {
    name: 'texts-of-chunks',
    apply: 'build',
    enforce: 'pre',
    resolveId: {
      filter: { id: /catalog\/en\.json$/ },
      // All others, such as the one who loads the rest, get the whole catalog.
      handler: (_, importer) => (importer?.endsWith('/message-catalog.ts') ? catalogSoFar : null),
    },
    load: {
      filter: { id: /^\0catalog-so-far$/ },
      handler: () => ({ code: `export default ${holder};`, moduleType: 'js' }),
    },
    transform: {
      filter: { id: /\/src\/.*\.tsx?$/ },
      handler(code, id) {
        keysOfModule.set(id, findKeys(code, allKeys));
      },
    },
    renderChunk(code, chunk, _, { chunks }) {
      const keysOf = (file: string) =>
        (chunks[file]?.moduleIds ?? []).flatMap((id) => [...(keysOfModule.get(id) ?? [])]);
      // What is loaded before this file. Of files that import each other none can rely on another.
      const before = [...importsOf(chunk.fileName, chunks)].filter(
        (file) => !importsOf(file, chunks).has(chunk.fileName),
      );
      const present = new Set(before.flatMap(keysOf));
      const own = new Set(keysOf(chunk.fileName).filter((key) => !present.has(key)));
      if (own.size === 0) return null;
      const texts = JSON.stringify(Object.fromEntries([...own].map((key) => [key, en[key]])));
      return `Object.assign(${holder},${texts});${code}`;
    },
  };
}

/** The files that a file imports, and all that they import. */
export function importsOf(file: string, chunks: Readonly<Record<string, { imports: string[] }>>) {
  const found = new Set(chunks[file]?.imports);
  for (const imported of found) {
    for (const further of chunks[imported]?.imports ?? []) found.add(further);
  }
  return found;
}

const catalogSoFar = '\0catalog-so-far';
const holder = '(globalThis.veskTexts??={})';

const stringPattern = /(["'`])((?:\w|\$\{[^{}`]*\})+)\1/g;
const gapPattern = /\$\{[^{}]*\}/;
const pluralPattern = /_(?:zero|one|two|few|many|other)$/;

/** The keys in the strings of a module, plural forms with their stems. */
export function findKeys(code: string, allKeys: readonly string[]): Set<string> {
  const names = new Set<string>();
  const patterns: RegExp[] = [];
  for (const [, , text = ''] of code.matchAll(stringPattern)) {
    if (!gapPattern.test(text)) names.add(text);
    // Fewer letters would fit hundreds of texts, and no key is put together from so little.
    else if (text.replaceAll(new RegExp(gapPattern, 'g'), '').length >= 5) {
      patterns.push(new RegExp(`^${text.split(gapPattern).join('\\w+')}$`));
    }
  }
  return new Set(
    allKeys.filter((key) => {
      const stem = key.replace(pluralPattern, '');
      return (
        names.has(key) ||
        names.has(stem) ||
        patterns.some((pattern) => pattern.test(key) || pattern.test(stem))
      );
    }),
  );
}
