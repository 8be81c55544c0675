import type { CoworkSession } from '#services/cowork-agent/contract.ts';

export interface VersionHistoryViewProps {
  session: CoworkSession;
  /** The restore has begun; how far it is, the session's items tell. */
  onRestore: () => void;
}

/** What a session has changed in its folder, and the way back. Stands below the messages. */
export function VersionHistoryView(_: VersionHistoryViewProps) {
  return null;
}
