/*
 * Says which folders may import from which, and finds the lines that break this. checkImports
 * chooses and reads the files; findForbiddenImports takes the rule for a file, turns each import
 * into a path from the root of the checkout and compares it with what the rule allows. It works on
 * the text of single lines, without a parser. Paths must be relative to the root and have forward
 * slashes, since patterns are matched from their beginning. A file that no rule covers has no
 * faults.
 */
import { readFile } from 'node:fs/promises';
import { dirname, join, normalize } from 'node:path';

/** Files below `folder` import only from `from`, whichever way the import is written. */
interface ImportRule {
  /**
   * May contain "*", as the entries of `from` may; matchPath reads both.
   */
  folder: string;
  /** Folders, or single files. */
  from: readonly string[];
  /** What to do instead. */
  message: string;
}

/**
 * Allows `src/services/people/contract.ts`, but no other file of that service.
 */
const contracts = 'src/services/*/contract.ts';
const models = ['src/typeahead', 'src/chat-model', 'src/stack-model', 'src/meeting-model'];
/** What runs in every process. */
const common = [
  ...['src/mesh', 'src/runtime', 'src/schemas', 'src/api', 'src/i18n', 'src/analytics'],
  ...models,
  contracts,
];
/**
 * The one file of a feature that the shell and other features may import.
 */
const entries = 'src/ui/features/*/entry.ts';

/** The first rule whose folder holds the file counts. */
export const importRules: readonly ImportRule[] = [
  {
    folder: 'src/mesh',
    from: ['src/mesh'],
    message: 'The mesh stands below everything else: it imports only itself.',
  },
  {
    folder: 'src/schemas',
    from: ['src/schemas'],
    message: 'Schemas are plain data and converters: they import nothing of ours.',
  },
  {
    folder: 'src/runtime',
    from: ['src/runtime', 'src/mesh', 'src/schemas', contracts, 'package.json'],
    message: 'What the runtime needs from above is handed to it.',
  },
  {
    folder: 'src/i18n',
    from: ['src/i18n', 'src/mesh', 'src/runtime', 'src/schemas', contracts],
    message: 'Texts stand on mesh, runtime and schemas.',
  },
  {
    folder: 'src/api',
    from: ['src/api', 'src/mesh', 'src/runtime', 'src/schemas', contracts],
    message: 'The client of the cloud stands on mesh, runtime and schemas.',
  },
  ...models.map((folder) => ({
    folder,
    from: [...models, 'src/mesh', 'src/runtime', 'src/schemas', 'src/api', 'src/i18n', contracts],
    message: 'Models are pure functions over data, for every process.',
  })),
  {
    folder: 'src/analytics',
    from: [
      'src/analytics',
      'src/mesh',
      'src/runtime',
      'src/schemas',
      'src/api',
      'src/i18n',
      contracts,
    ],
    message: 'Analytics stands on what lies below the services.',
  },
  {
    folder: 'src/services',
    from: [...common, 'src/services', 'src/host/host.ts'],
    message:
      'A service gets what it needs of the main process and the host as a parameter or a service.',
  },
  {
    folder: 'src/host',
    from: ['src/host', 'src/mesh', 'src/runtime'],
    message: 'The host knows nothing of the application above it.',
  },
  {
    folder: 'src/main',
    from: [...common, 'src/main', 'src/services', 'src/host', 'cloud/start-cloud.ts'],
    message: 'The main process never imports pages.',
  },
  {
    folder: 'src/ui/design',
    from: [...common, 'src/ui/design', 'src/ui/icons'],
    message: 'The design system knows no page: hand over what it needs as a property or a context.',
  },
  {
    folder: 'src/ui/icons',
    from: [...common, 'src/ui/icons', 'src/ui/design'],
    message: 'Icons know no page.',
  },
  {
    folder: 'src/ui/page',
    from: [...common, 'src/ui/page', 'src/ui/design', 'src/ui/icons'],
    message: 'What all pages stand on knows neither the shell nor any feature.',
  },
  {
    folder: 'src/ui/thread',
    from: [...common, 'src/ui/thread', 'src/ui/page', 'src/ui/design', 'src/ui/icons'],
    message: 'What all conversations are drawn with knows neither the shell nor any feature.',
  },
  {
    folder: 'src/ui/features/*',
    from: [
      ...common,
      ...['src/ui/design', 'src/ui/icons', 'src/ui/page', 'src/ui/thread', 'src/ui/shell'],
      'src/ui/features/*',
      entries,
    ],
    message:
      'A feature gets of another one only what its entry.ts offers, and of services their contract.ts.',
  },
  {
    folder: 'src/ui',
    from: [...common, 'src/ui/shell', 'src/ui/page', 'src/ui/design', 'src/ui/icons', entries],
    message:
      'The shell knows features by their feature.tsx and entry.ts, and services by their contract.ts.',
  },
  {
    folder: 'cloud',
    from: [
      ...['cloud', 'src/schemas', 'src/api', 'src/i18n/languages'],
      ...['src/runtime/local-connections.ts', 'src/runtime/text'],
    ],
    message:
      'The stand-in cloud is a peer: it shares schemas, routes, texts and how those are read with the client, nothing else.',
  },
];

/** What is wrong with the imports of these files, a line each. Tests may import what they like. */
export async function checkImports(files: readonly string[]): Promise<string[]> {
  // Other kinds of files, such as `.mjs`, are passed over, and so is what lies in a folder named
  // `testing`.
  const sources = files.filter(
    (file) => /\.tsx?$/.test(file) && !/\.test\.tsx?$|\/testing\//.test(file),
  );
  // The files are read side by side, yet the faults keep the order of the files. One file that
  // cannot be read rejects the whole check.
  const faults = await Promise.all(
    sources.map(async (file) => findForbiddenImports(file, await readFile(file, 'utf8'))),
  );
  return faults.flat();
}

export function findForbiddenImports(file: string, code: string): string[] {
  const rule = importRules.find(({ folder }) => matchPath(folder, file));
  if (!rule) return [];
  // The folder with its "*" filled in: for `src/ui/features/chat/page.tsx` it is
  // `src/ui/features/chat`. Without a "*" it is the same as the rule's folder.
  const [own = ''] = matchPath(rule.folder, file) ?? [];
  return code.split('\n').flatMap((line, index) => {
    // Finds static and dynamic imports in single quotes that begin with "#" or ".". Packages and
    // Node's own modules begin otherwise and are not judged. An import over several lines is
    // reported at the line with its `from`.
    const imported = /\b(?:from|import)\s*\(?\s*'([#.][^']*)'/.exec(line)?.[1];
    if (!imported) return [];
    const path = resolveImport(file, imported);
    const isAllowed = rule.from.some((allowed) =>
      // A rule for each folder of a kind lets it import from itself.
      allowed === rule.folder ? matchPath(own, path) : matchPath(allowed, path),
    );
    return isAllowed ? [] : [`${file}:${index + 1}: ${imported}\n  ${rule.message}`];
  });
}

function resolveImport(file: string, imported: string): string {
  // From `src/ui/features/chat/page.tsx`, `../results/row.tsx` becomes
  // `src/ui/features/results/row.tsx`, so a relative import meets the same rules as one with "#".
  if (imported.startsWith('.')) return normalize(join(dirname(file), imported));
  const path = imported.slice(1);
  // `#ui/icons/a.tsx` becomes `src/ui/icons/a.tsx`, while `#cloud/` and `#test/` lead to folders
  // beside `src`.
  return /^(cloud|test)\//.test(path) ? path : `src/${path}`;
}

/** "*" stands for one name. What matched comes first in the answer. */
function matchPath(pattern: string, path: string): RegExpExecArray | null {
  // The pattern has to end at a slash or at the end of the path, so `src/api` covers
  // `src/api/routes.ts` but not `src/api-old/routes.ts`. Dots are escaped to stand for themselves
  // in file names.
  return new RegExp(`^${pattern.replaceAll('.', '\\.').replaceAll('*', '[^/]+')}(?=/|$)`).exec(
    path,
  );
}
