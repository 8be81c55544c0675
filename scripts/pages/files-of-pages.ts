import { join } from 'node:path';
import type { Plugin } from 'vite';

/**
 * Which modules stand together in one file of the built pages: what every window needs, and no more,
 * comes in a few large files. Each file costs time at the start, and so does each module that could
 * come later.
 */
export function filesOfPages(sources: string) {
  const ofStart = new Set<string>();
  const ofConfirmPage = new Set<string>();
  const plugin: Plugin = {
    name: 'files-of-pages',
    apply: 'build',
    buildEnd() {
      const add = (to: Set<string>, id: string) => {
        if (to.has(id)) return;
        to.add(id);
        for (const imported of this.getModuleInfo(id)?.importedIds ?? []) add(to, imported);
      };
      for (const name of startModules) add(ofStart, join(sources, name));
      // The page in the user's own browser: it gets nothing that only windows need.
      add(ofConfirmPage, join(sources, 'features/connectors/confirm/main.tsx'));
    },
    /** Tells what every window loads before it shows anything. */
    writeBundle(_, bundle) {
      const page = bundle['index.html'];
      const html = page?.type === 'asset' ? String(page.source) : '';
      const sizeOf = (ending: string) => {
        const names = new Set(html.match(new RegExp(`assets/[\\w-]+\\.${ending}\\b`, 'g')));
        const sizes = [...names].map((name) => {
          const file = bundle[name];
          return (file?.type === 'chunk' ? file.code : (file?.source ?? '')).length;
        });
        return Math.round(sizes.reduce((sum, size) => sum + size, 0) / 1000);
      };
      console.log(
        `Every window begins with ${sizeOf('js')} KB of script and ${sizeOf('css')} KB of styles.`,
      );
    },
  };
  const groups = [
    {
      name: 'base',
      test: (id: string) => ofStart.has(id) && ofConfirmPage.has(id),
      priority: 3,
    },
    // Loaded before the styles of any feature: where both say something of an element, the feature wins.
    {
      name: 'design',
      test: (id: string) => designStyles.test(id) && !id.includes('/atom-conditions.css'),
      priority: 2,
    },
    { name: 'start', test: (id: string) => ofStart.has(id), priority: 1 },
    // What features share, by who shares it: no page loads what only others need.
    { name: 'shared', minShareCount: 2, entriesAware: true, entriesAwareMergeThreshold: 2_000 },
  ];
  return { plugin, groups };
}

/** What every window loads in any case: the shell, and nothing of a feature but its `feature.tsx`. */
const startModules = ['main.tsx', 'shell/app-shell.tsx', 'shell/app-root.tsx'];

const designStyles = /\/src\/ui\/design\/.*\.css\b/;
