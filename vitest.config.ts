import { vanillaExtractPlugin } from '@vanilla-extract/vite-plugin';
import react from '@vitejs/plugin-react';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { findChromium } from './src/host/find-chromium.mjs';
import { styleName } from './src/ui/design/style-names.ts';

const root = process.getuid?.() === 0;

/** Test machines can be very busy, so whatever isn't there yet gets time. In ms. */
const patience = {
  testTimeout: 120_000,
  hookTimeout: 120_000,
  expect: { poll: { timeout: 20_000 } },
};

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'unit',
          environment: 'node',
          include: ['{src,cloud,scripts}/**/*.test.ts'],
          exclude: ['src/ui/**/*.browser.test.ts'],
          ...patience,
        },
      },
      {
        plugins: [vanillaExtractPlugin({ identifiers: styleName }), react()],
        optimizeDeps: {
          // One that is found only while a test runs makes Vite reload the page in the middle of it: that test
          // and those after it fail on a new machine. The output names what is missing here.
          include: [
            '@atlaskit/pragmatic-drag-and-drop-auto-scroll/element',
            '@atlaskit/pragmatic-drag-and-drop-hitbox/closest-edge',
            '@atlaskit/pragmatic-drag-and-drop/combine',
            '@atlaskit/pragmatic-drag-and-drop/element/adapter',
            '@atlaskit/pragmatic-drag-and-drop/external/adapter',
            '@bufbuild/protobuf',
            '@bufbuild/protobuf/codegenv2',
            '@bufbuild/protobuf/reflect',
            '@bufbuild/protobuf/wire',
            '@bufbuild/protobuf/wkt',
            '@floating-ui/react',
            '@lexical/code',
            '@lexical/history',
            '@lexical/link',
            '@lexical/list',
            '@lexical/markdown',
            '@lexical/react/LexicalAutoLinkPlugin',
            '@lexical/react/LexicalCheckListPlugin',
            '@lexical/react/LexicalClickableLinkPlugin',
            '@lexical/react/LexicalComposer',
            '@lexical/react/LexicalComposerContext',
            '@lexical/react/LexicalContentEditable',
            '@lexical/react/LexicalErrorBoundary',
            '@lexical/react/LexicalLinkPlugin',
            '@lexical/react/LexicalListPlugin',
            '@lexical/react/LexicalMarkdownShortcutPlugin',
            '@lexical/react/LexicalPlainTextPlugin',
            '@lexical/react/LexicalRichTextPlugin',
            '@lexical/react/LexicalTablePlugin',
            '@lexical/react/useLexicalEditable',
            '@lexical/rich-text',
            '@lexical/selection',
            '@lexical/table',
            '@lexical/utils',
            '@tanstack/react-query',
            '@tanstack/react-query-persist-client',
            '@tanstack/react-virtual',
            '@vanilla-extract/css',
            '@vanilla-extract/dynamic',
            '@vanilla-extract/recipes',
            '@vanilla-extract/recipes/createRuntimeFn',
            '@vanilla-extract/sprinkles',
            'axe-core',
            'bowser',
            'consola/core',
            'dompurify',
            'fast-equals',
            'fflate',
            'fractional-indexing',
            'gemoji',
            'i18next',
            'idb',
            'jotai',
            'jotai/utils',
            'jotai/vanilla',
            'lexical',
            'lottie-web/build/player/lottie_light.js',
            'lucide-react',
            'minisearch',
            'p-queue',
            'papaparse',
            'react-dom/client',
            'react-markdown',
            'react-router',
            'react-router/dom',
            'react/jsx-dev-runtime',
            'refractor/core',
            'refractor/javascript',
            'remark-gfm',
            'rxjs',
            'rxjs/operators',
            'uqr',
            'uuid',
          ],
        },
        test: {
          name: 'browser',
          include: ['src/**/*.test.tsx', 'src/ui/**/*.browser.test.ts'],
          ...patience,
          // Each worker loads every module anew from one server: more than two slow each other down.
          sequence: { groupOrder: 1 },
          maxWorkers: 2,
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
          // Each starts a whole application: they come after the others, and few at a time.
          sequence: { groupOrder: 2 },
          maxWorkers: 3,
        },
      },
    ],
  },
});
