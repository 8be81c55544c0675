import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';

/** The script that runs in each page before the page's own and connects it to the main process. */
export default defineConfig({
  publicDir: false,
  build: {
    outDir: fileURLToPath(new URL('./dist/bridge', import.meta.url)),
    emptyOutDir: true,
    target: 'chrome120',
    lib: {
      entry: fileURLToPath(new URL('./src/main/bridge/bridge.ts', import.meta.url)),
      formats: ['iife'],
      name: 'veskBridge',
      fileName: () => 'bridge.js',
    },
  },
});
