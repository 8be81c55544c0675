import { Bot, type LucideIcon, MessageSquare } from 'lucide-react';
import type { RouteObject } from 'react-router';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { EmptyPage } from './empty-page.tsx';

/** Pages that other places may link to before their feature is there. They say just that. */
const upcoming: readonly [paths: readonly string[], titleKey: PlainMessageKey, icon: LucideIcon][] =
  [
    [['/chat/agent/:agentId'], 'chats', MessageSquare],
    [['/agents/:agentId/run'], 'agents', Bot],
  ];

export const upcomingRoutes: RouteObject[] = upcoming.flatMap(([paths, titleKey, icon]) =>
  paths.map((path) => ({
    path,
    element: <EmptyPage icon={icon} titleKey={titleKey} messageKey="coming_soon_label" />,
  })),
);
