import { fileURLToPath } from 'node:url';
import { vanillaExtractPlugin } from '@vanilla-extract/vite-plugin';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { filesOfPages } from './scripts/pages/files-of-pages.ts';
import { namedErrors } from './scripts/pages/named-errors.ts';
import { readingMarkdown } from './scripts/pages/reading-markdown.ts';
import { routerParts } from './scripts/pages/router-parts.ts';
import { textsOfChunks } from './scripts/pages/texts-of-chunks.ts';
import { styleName } from './src/ui/design/style-names.ts';

const path = (name: string) => fileURLToPath(new URL(name, import.meta.url));

const { plugin: findSharedModules, groups } = filesOfPages(path('./src/ui'));

/**
 * The pages. Both windows load the same interface and differ by their arguments; the other page is for
 * the user's own browser, where connecting an app ends.
 */
export default defineConfig({
  root: path('./src/ui'),
  plugins: [
    vanillaExtractPlugin({ identifiers: styleName }),
    react(),
    findSharedModules,
    namedErrors,
    readingMarkdown,
    routerParts,
    textsOfChunks(),
  ],
  resolve: {
    // Browsers would get its form for those of 2009, which is a quarter larger.
    alias: [
      {
        find: /^rxjs(\/operators)?$/,
        replacement: path('./node_modules/rxjs/dist/esm$1/index.js'),
      },
    ],
  },
  build: {
    outDir: path('./dist/pages'),
    emptyOutDir: true,
    target: 'chrome120',
    // Inlined files would need data: addresses that the content security policy refuses.
    assetsInlineLimit: 0,
    // Kilobytes. The files come from this machine's disk.
    chunkSizeWarningLimit: 2000,
    rolldownOptions: {
      input: [path('./src/ui/index.html'), path('./src/ui/authconfirm.html')],
      // These only say what others may use of a feature: whoever takes one thing gets just that.
      treeshake: { moduleSideEffects: [{ test: /\/entry\.ts$/, sideEffects: false }] },
      output: {
        // One character beyond Latin doubles what a whole file takes in memory.
        charset: 'ascii',
        codeSplitting: { groups },
        // What features share is named after all of them.
        chunkFileNames: ({ name }) => `assets/${name.split('~')[0]}-[hash].js`,
      },
    },
  },
});
