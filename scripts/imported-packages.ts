import { globSync, readFileSync } from 'node:fs';

/** What only Node or a thread of its own loads, what the test runner brings itself, and what Vite turns into a text or an address. */
const leftOut = /^(undici|pdfjs-dist|vitest.*)(\/|$)|\.css$|\?/;

/** Added by the compilers of our styles and components. */
const compiled = ['@vanilla-extract/recipes/createRuntimeFn', 'react/jsx-dev-runtime'];

/**
 * All modules of our packages that a page may import. The test server prepares them before the first test:
 * one that it finds only later makes it reload the page in the middle of a test.
 */
export function findImportedPackages(): string[] {
  const { dependencies, devDependencies } = JSON.parse(readFileSync('package.json', 'utf8'));
  const packages = new Set(Object.keys({ ...dependencies, ...devDependencies }));
  const found = new Set(compiled);
  const folders =
    '{analytics,api,chat-model,i18n,meeting-model,mesh,runtime,schemas,stack-model,typeahead,ui}';
  for (const file of globSync([`src/${folders}/**/*.ts`, `src/${folders}/**/*.tsx`])) {
    const code = readFileSync(file, 'utf8').replace(/^(import|export) type .*$/gm, '');
    for (const [, name = ''] of code.matchAll(
      /\b(?:from|import)\s*\(?\s*['"]([^'".#][^'"]*)['"]/g,
    )) {
      const [first = '', second = ''] = name.split('/');
      const isOurs = packages.has(first.startsWith('@') ? `${first}/${second}` : first);
      if (isOurs && !leftOut.test(name)) found.add(name);
    }
  }
  return [...found].sort();
}
