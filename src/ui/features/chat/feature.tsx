/*
 * Declares what the chat adds to the app: pages, a navigation row, a settings row and a block of
 * recent chats. Each part sits behind a `load` function with a dynamic import, so asking for one
 * doesn't evaluate the modules of the others.
 */
import { SquarePen } from 'lucide-react';
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [
    {
      path: '/chat',
      load: async () => ({ Page: (await import('./chat-page.tsx')).ConversationAssistantPage }),
    },
    {
      path: '/chat',
      window: 'launcher',
      // The path is the same as above; only `window` tells the two routes apart.
      load: async () => ({ Page: (await import('./chat-page.tsx')).LauncherChatPage }),
    },
  ],
  navigationRow: {
    to: '/chat',
    state: { reset: true },
    navTab: 'chat',
    icon: SquarePen,
    labelKey: 'new_chat',
    order: 10,
    load: async () => ({ Row: (await import('./history/new-chat-row.tsx')).NewChatRow }),
  },
  settingsRows: [
    {
      id: 'shared-chats',
      section: 'security',
      load: () => import('./sharing/shared-chats-row.tsx'),
    },
  ],
  navigationBlocks: [
    {
      id: 'chats',
      order: 20,
      load: async () => ({ Block: (await import('./history/recent-chats.tsx')).RecentChats }),
    },
  ],
};

export default feature;
