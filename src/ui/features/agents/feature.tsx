/*
 * Registers the agent pages under their paths, and a row in the navigation that leads to the first
 * of them. Each page is imported inside its load function, so its code is fetched when load is
 * called and not together with this module.
 */
import { Bot } from 'lucide-react';
import type { Feature } from '#ui/shell/feature.ts';

const feature: Feature = {
  routes: [
    {
      path: '/agents',
      load: async () => ({
        Page: (await import('./studio/agents-route-page.tsx')).AgentsRoutePage,
      }),
    },
    {
      // "/agents/create" begins a new one.
      path: '/agents/:agentId',
      load: async () => ({ Page: (await import('./agent-page.tsx')).AgentPage }),
    },
    {
      path: '/agents/:agentId/run',
      load: async () => ({ Page: (await import('./run/agent-run-page.tsx')).AgentRunPage }),
    },
    {
      path: '/chat/agent/:agentId',
      load: async () => ({ Page: (await import('./run/agent-chat-page.tsx')).AgentChatPage }),
    },
  ],
  navigationRow: {
    to: '/agents',
    navTab: 'agents',
    icon: Bot,
    labelKey: 'agent_studio_nav_label',
    includesPagesBelow: true,
    order: 20,
  },
};

export default feature;
