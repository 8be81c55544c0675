import { fileURLToPath } from 'node:url';
import { defineConfig, type Plugin } from 'vite';
import { textsOfChunks } from './scripts/pages/texts-of-chunks.ts';

const path = (name: string) => fileURLToPath(new URL(name, import.meta.url));

/**
 * An import of "node:http" reads all that it exports, and with that Node loads its whole client for fetch and
 * WebSockets: a quarter of what this process computes before it starts the browser, and 3 MB.
 */
const httpWithoutClient: Plugin = {
  name: 'http-without-client',
  enforce: 'pre',
  resolveId: { filter: { id: /^(?:node:)?http$/ }, handler: () => '\0http' },
  load: {
    filter: { id: /^\0http$/ },
    handler: () => "module.exports = process.getBuiltinModule('node:http');",
  },
};

/** The main process, its workers and the stand-in cloud, for Node. */
export default defineConfig({
  publicDir: false,
  plugins: [httpWithoutClient, textsOfChunks()],
  // The canvas is a program of its own, which can't stand in a bundle.
  ssr: { noExternal: true, external: ['@napi-rs/canvas'] },
  resolve: {
    // What Node would get can't be left out in part, and each thread would hold all of it.
    alias: [
      {
        find: /^rxjs(\/operators)?$/,
        replacement: path('./node_modules/rxjs/dist/esm$1/index.js'),
      },
    ],
  },
  build: {
    ssr: true,
    outDir: path('./dist/main'),
    emptyOutDir: true,
    target: 'node24',
    minify: false,
    rolldownOptions: {
      input: {
        main: path('./src/main/main.ts'),
        'worker-boot': path('./src/main/worker-boot.ts'),
        'shortcut-thread': path('./src/host/linux/desktop/shortcuts/shortcut-thread.ts'),
        cloud: path('./cloud/main.ts'),
        'drawing-worker': path('./cloud/files/documents/drawing-worker.ts'),
      },
      output: {
        entryFileNames: '[name].js',
        // Beside the entries, so that all of them see the same folder as theirs.
        chunkFileNames: '[name]-[hash].js',
        // Errors cross between processes by the names of their classes.
        keepNames: true,
        // Each thread keeps the text of what it runs, and one character beyond Latin doubles a whole file.
        charset: 'ascii',
        comments: false,
      },
    },
  },
});
