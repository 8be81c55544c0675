/*
 * Follows imports through a small made-up set of modules, given as code and resolved ids, and
 * compares all that is reached from one page.
 */
import { expect, test } from 'vitest';
import { withAllUsed } from './used-modules.ts';

const icons = '/node_modules/lucide-react/lucide-react.mjs';
/**
 * `List` leads past the entry to `list.tsx`. `Row` is in none of its export lists, so the entry
 * itself is taken, and with it `late.ts`. `list.tsx` imports the entry again; the walk still ends,
 * as a set visits each id once.
 */
const modules: Record<string, { code: string; importedIds: string[] }> = {
  '/ui/page.tsx': {
    code: `import { List, Row as ListRow } from "#ui/list/entry.ts";\nimport "./page.css.ts";`,
    importedIds: ['/ui/list/entry.ts', '/ui/page.css.ts'],
  },
  '/ui/list/entry.ts': {
    code: `import { late } from "../late.ts";
export { List, unused } from "./list.tsx";
export { Editor } from "./editor.tsx";
export const Row = late();`,
    importedIds: ['/ui/late.ts', '/ui/list/list.tsx', '/ui/list/editor.tsx'],
  },
  '/ui/list/list.tsx': {
    code: `import { Row } from "./entry.ts";\nimport { one } from "one";
import { Bell as BellIcon } from "lucide-react";
import * as lucide from "lucide-react";\nconst sign = lucide.Sun;`,
    importedIds: ['/ui/list/entry.ts', '/node_modules/one/index.js', icons],
  },
  [icons]: {
    code: `export { default as Bell, default as BellIcon } from './icons/bell.mjs';
export { default as Sun, default as LucideSun } from './icons/sun.mjs';
export { default as Pin } from './icons/pin.mjs';`,
    importedIds: ['/node_modules/lucide-react/icons/bell.mjs'],
  },
};

test('of an entry come the parts that are taken, and what it makes itself', () => {
  const used = withAllUsed('/ui/page.tsx', (id) => modules[id] ?? null);
  // `editor.tsx` and `pin.mjs` are absent because nobody takes `Editor` or `Pin`. `sun.mjs` is
  // found through `lucide.Sun`.
  expect([...used].sort()).toEqual([
    '/node_modules/lucide-react/icons/bell.mjs',
    '/node_modules/lucide-react/icons/sun.mjs',
    '/node_modules/one/index.js',
    '/ui/late.ts',
    '/ui/list/entry.ts',
    '/ui/list/list.tsx',
    '/ui/page.css.ts',
    '/ui/page.tsx',
  ]);
});
