import { fileURLToPath } from 'node:url';
import { vanillaExtractPlugin } from '@vanilla-extract/vite-plugin';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { styleName } from './src/ui/design/style-names.ts';

const page = (name: string) => fileURLToPath(new URL(`./src/ui/${name}.html`, import.meta.url));

/**
 * The pages. Both windows load the same interface and differ by their arguments; the other page is for
 * the user's own browser, where connecting an app ends.
 */
export default defineConfig({
  root: fileURLToPath(new URL('./src/ui', import.meta.url)),
  plugins: [vanillaExtractPlugin({ identifiers: styleName }), react()],
  build: {
    outDir: fileURLToPath(new URL('./dist/pages', import.meta.url)),
    emptyOutDir: true,
    target: 'chrome120',
    // Inlined files would need data: addresses that the content security policy refuses.
    assetsInlineLimit: 0,
    // Errors cross between processes by the names of their classes.
    rolldownOptions: {
      input: [page('index'), page('authconfirm')],
      // One character beyond Latin doubles what a whole file takes in memory.
      output: { keepNames: true, charset: 'ascii' },
    },
  },
});
