import { join } from 'node:path';
import type { Plugin } from 'vite';
import { importsOf } from './texts-of-chunks.ts';
import { withAllUsed } from './used-modules.ts';

/**
 * Which modules stand together in one file of the built pages: what a window needs at rest, and no more,
 * comes in a few large files. Each file costs time at the start, and so does each module that could
 * come later.
 */
export function filesOfPages(sources: string) {
  const stageOf = new Map<string, string>();
  let ofConfirmPage: ReadonlySet<string> = new Set();
  const plugin: Plugin = {
    name: 'files-of-pages',
    apply: 'build',
    buildEnd() {
      const infoOf = (id: string) => this.getModuleInfo(id);
      for (const [stage, names] of Object.entries(stages)) {
        for (const name of names) {
          const id = join(sources, name);
          if (!this.getModuleInfo(id)) this.warn(`The stage "${stage}" lacks its module "${name}"`);
          for (const used of withAllUsed(id, infoOf)) {
            if (!stageOf.has(used)) stageOf.set(used, stage);
          }
        }
      }
      // The page in the user's own browser: it gets nothing that only windows need.
      const confirmPage = join(sources, 'features/connectors/confirm/main.tsx');
      ofConfirmPage = withAllUsed(confirmPage, infoOf);
    },
    /** Tells what every window loads before it shows anything. */
    writeBundle(_, bundle) {
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk');
      const byName = Object.fromEntries(chunks.map((chunk) => [chunk.fileName, chunk]));
      for (const { fileName } of chunks) {
        if (!importsOf(fileName, byName).has(fileName)) continue;
        this.warn(`${fileName} needs a file that needs it: what runs first may find nothing there`);
      }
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
      test: (id: string) => stageOf.get(id) === 'start' && ofConfirmPage.has(id),
      priority: 3,
    },
    {
      name: 'connecting',
      test: (id: string) => stageOf.has(id) && ofConfirmPage.has(id),
      priority: 3,
      includeDependenciesRecursively: false,
    },
    // Loaded before the styles of any feature: where both say something of an element, the feature wins.
    {
      name: 'design',
      test: (id: string) => designStyles.test(id) && stageOf.has(id),
      priority: 2,
    },
    {
      name: 'further-design',
      test: (id: string) => designStyles.test(id) && !lateAtoms.test(id),
      priority: 2,
    },
    ...Object.keys(stages).map((name) => ({
      name,
      test: (id: string) => stageOf.get(id) === name && !wireMessages.test(id),
      priority: 1,
      // Otherwise the build would follow each `entry.ts` to all that others may use of a feature.
      includeDependenciesRecursively: false,
    })),
    // What features share, by who shares it: no page loads what only others need. Small ones aren't merged,
    // since large packages would come along for a line, and files would need each other.
    { name: 'shared', minShareCount: 2, entriesAware: true },
  ];
  return { plugin, groups };
}

/**
 * What windows load after each start, whatever the user does. A stage has its modules and all that they
 * import, except for what stands in earlier stages.
 */
const stages = {
  /** In any case: the shell, and nothing of a feature but its `feature.tsx`. */
  start: [
    'main.tsx',
    'shell/app-shell.tsx',
    'shell/app-root.tsx',
    '../analytics/events/browser-detection.ts',
  ],
  /** The launcher, whose field and rows are those of the start page. */
  launcher: [
    'features/omnibox/launcher/launcher-page.tsx',
    'features/omnibox/launcher/launcher-surroundings.tsx',
    'features/stack-adding/picker/surrounding.tsx',
  ],
  /** What both tell the cloud of the product's use. It isn't waited for. */
  events: ['../analytics/client-metrics/page-sink.ts', '../analytics/events/qep-client.ts'],
  /** What opens menus and popovers. The launcher has none at rest, but what they draw needs it there too. */
  menus: ['design/menu/menu.ts', 'design/overlay/scroll-lock.tsx', 'design/popover/popover.tsx'],
  /** The navigation and the start page. */
  main: [
    'shell/main-layout.tsx',
    'features/start/start-page.tsx',
    'features/start/start-attachments.tsx',
    'features/start/tabs/load-first-panel.ts',
    'features/calendar/module/calendar-module.tsx',
    'features/chat/history/new-chat-row.tsx',
    'features/chat/history/recent-chats.tsx',
    'features/chips/tooltips/chat-forward-onboarding-tour.tsx',
    'features/connectors/navigation/apps-nav-link.tsx',
    'features/cowork/page/cowork-row.tsx',
    'features/daily-brief/assistant/keep-conversation.tsx',
    'features/developer/panels/surrounding.tsx',
    'features/omnibox/navigation/search-row.tsx',
    'features/omnibox/modal/search-modal.tsx',
    'features/stacks/follow/surrounding.tsx',
    'features/stacks-list/navigation/stacks-block.tsx',
  ],
  /** The brief for today, with which most start pages begin. */
  brief: ['features/daily-brief/page/daily-briefing-tab-panel.tsx'],
  /** What opens over a page. It comes at the first sign of a user, its styles before those of features. */
  overlays: ['design/overlay/overlay-parts.ts'],
};

/** Modules of these stages mention them, but the build leaves out most of what would need them. */
const wireMessages = /\/src\/schemas\/|\/@bufbuild\/|\/document-info-to-source\.ts$/;

const designStyles = /\/src\/ui\/design\/.*\.css\b/;

const lateAtoms = /\/(?:further-atoms|atom-conditions)\.css\b/;
