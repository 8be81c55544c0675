import type { ReactNode } from 'react';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';

export interface EmbeddedHeaderProps {
  title?: ReactNode;
  sessions: readonly CoworkSession[];
  onSelectSession: (id: string) => void;
  onRemoveSession: (session: CoworkSession) => void;
  onNewTask: () => void;
  /** Opens the page by itself. */
  onOpenCowork: () => void;
}

/** Above the page where another program holds it. `useOpenSession` tells what is open below. */
export function EmbeddedHeader(_: EmbeddedHeaderProps) {
  return null;
}
