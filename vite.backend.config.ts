import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';

const path = (name: string) => fileURLToPath(new URL(name, import.meta.url));

/** The main process, its workers and the stand-in cloud, for Node. */
export default defineConfig({
  publicDir: false,
  ssr: { noExternal: true },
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
        cloud: path('./cloud/main.ts'),
      },
      output: {
        entryFileNames: '[name].js',
        // Beside the entries, so that all of them see the same folder as theirs.
        chunkFileNames: '[name]-[hash].js',
        // Errors cross between processes by the names of their classes.
        keepNames: true,
      },
    },
  },
});
