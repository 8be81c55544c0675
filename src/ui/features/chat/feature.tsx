import { SquarePen } from 'lucide-react';
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [
    {
      path: '/chat',
      load: async () => ({ Page: (await import('./chat-page.tsx')).ConversationAssistantPage }),
    },
  ],
  navigationRow: {
    to: '/chat',
    state: { reset: true },
    navTab: 'chat',
    icon: SquarePen,
    labelKey: 'new_chat',
    order: 10,
  },
  navigationBlocks: [
    {
      id: 'chats',
      order: 20,
      load: async () => ({ Block: (await import('./history/recent-chats.tsx')).RecentChats }),
    },
  ],
};

export default feature;
