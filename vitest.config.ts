import { setFlagsFromString } from 'node:v8';
import { vanillaExtractPlugin } from '@vanilla-extract/vite-plugin';
import react from '@vitejs/plugin-react';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { findImportedPackages } from './scripts/imported-packages.ts';
import { findChromium } from './src/host/find-chromium.mjs';
import { styleName } from './src/ui/design/style-names.ts';

const root = process.getuid?.() === 0;

/** Servers side by side would take each other's prepared packages away. */
const shard = /--shard=(\d+)/.exec(process.argv.join(' '))?.[1] ?? 'all';

// Many threads with WebAssembly share the process of the unit tests. When one of them frees code, the engine may miss
// the page of another and end the process: "Check failed: jit_page.has_value()".
setFlagsFromString('--no-wasm-code-gc');

/** Test machines can be very busy, so whatever isn't there yet gets time. In ms. */
const patience = {
  testTimeout: 300_000,
  hookTimeout: 300_000,
  expect: { poll: { timeout: 60_000 } },
  setupFiles: ['test/patient-waits.ts'],
};

export default defineConfig({
  test: {
    // Half a minute after a call for a service that no test offers. Quick runs have ended by then.
    onUnhandledError: ({ name }) => name !== 'NoConnectionResponseError',
    projects: [
      {
        test: {
          name: 'unit',
          environment: 'node',
          // A process for each file takes twice as long.
          pool: 'threads',
          maxWorkers: 4,
          include: ['{src,cloud,scripts}/**/*.test.ts'],
          exclude: ['src/ui/**/*.browser.test.ts'],
          ...patience,
        },
      },
      {
        plugins: [vanillaExtractPlugin({ identifiers: styleName }), react()],
        cacheDir: `node_modules/.vite/tests-${shard}`,
        optimizeDeps: { include: findImportedPackages() },
        test: {
          name: 'browser',
          include: ['src/**/*.test.tsx', 'src/ui/**/*.browser.test.ts'],
          ...patience,
          setupFiles: [...patience.setupFiles, 'src/ui/design/testing/overlays-are-ready.ts'],
          // Each worker loads every module anew from one server: with more they slow each other down.
          sequence: { groupOrder: 1 },
          maxWorkers: 4,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({
              launchOptions: {
                executablePath: findChromium(),
                args: root ? ['--no-sandbox'] : [],
              },
            }),
            instances: [{ browser: 'chromium' }],
            viewport: { width: 1280, height: 800 },
          },
        },
      },
      {
        test: {
          name: 'e2e',
          environment: 'node',
          include: ['test/**/*.test.ts'],
          ...patience,
          testTimeout: 1_200_000,
          // Each starts a whole application.
          sequence: { groupOrder: 2 },
          maxWorkers: 4,
        },
      },
    ],
  },
});
