import { fileURLToPath } from 'node:url';
import { vanillaExtractPlugin } from '@vanilla-extract/vite-plugin';
import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin } from 'vite';
import { styleName } from './src/ui/design/style-names.ts';

const page = (name: string) => fileURLToPath(new URL(`./src/ui/${name}.html`, import.meta.url));

/** The modules of the page in the user's own browser. */
const ofConfirmPage = new Set<string>();

const findModulesOfConfirmPage: Plugin = {
  name: 'find-modules-of-confirm-page',
  apply: 'build',
  buildEnd() {
    const add = (id: string) => {
      if (ofConfirmPage.has(id)) return;
      ofConfirmPage.add(id);
      for (const imported of [...(this.getModuleInfo(id)?.importedIds ?? [])]) add(imported);
    };
    add(fileURLToPath(new URL('./src/ui/features/connectors/confirm/main.tsx', import.meta.url)));
  },
};

/**
 * What many parts of the interface share comes in three files, not in a hundred: each of them would hold
 * up the start. The page in the user's own browser needs only the first.
 */
const sharedFiles = [
  {
    name: 'base',
    test: (module: string) => ofConfirmPage.has(module),
    minShareCount: 2,
    priority: 3,
  },
  // Loaded before the styles of any feature: where both say something of an element, the feature wins.
  { name: 'design', test: /\/src\/ui\/design\/.*\.css\b/, priority: 2 },
  { name: 'shared', minShareCount: 10, priority: 1 },
];

/**
 * The pages. Both windows load the same interface and differ by their arguments; the other page is for
 * the user's own browser, where connecting an app ends.
 */
export default defineConfig({
  root: fileURLToPath(new URL('./src/ui', import.meta.url)),
  plugins: [vanillaExtractPlugin({ identifiers: styleName }), react(), findModulesOfConfirmPage],
  build: {
    outDir: fileURLToPath(new URL('./dist/pages', import.meta.url)),
    emptyOutDir: true,
    target: 'chrome120',
    // Inlined files would need data: addresses that the content security policy refuses.
    assetsInlineLimit: 0,
    // Kilobytes. The files come from this machine's disk.
    chunkSizeWarningLimit: 2000,
    // Errors cross between processes by the names of their classes.
    rolldownOptions: {
      input: [page('index'), page('authconfirm')],
      // One character beyond Latin doubles what a whole file takes in memory.
      output: {
        keepNames: true,
        charset: 'ascii',
        codeSplitting: { groups: sharedFiles },
      },
    },
  },
});
