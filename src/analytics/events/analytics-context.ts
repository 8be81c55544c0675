import { createContext, useContext } from 'react';
import { reportSessionAwareQepEvent } from '../sessions/report-session-aware-event.ts';
import type { SessionManager } from '../sessions/session-manager.ts';
import { type SessionManagers, sessionManagers } from '../sessions/session-managers.ts';
import { reportQepEvent, withActionSurface } from './report-event.ts';

/** How components report what the user does. */
export interface Analytics extends SessionManagers {
  reportQepEvent: typeof reportQepEvent;
  reportSessionAwareQepEvent: typeof reportSessionAwareQepEvent;
  withActionSurface: typeof withActionSurface;
  /** Only where chats are sessions of their own. */
  chatSessionManager?: SessionManager;
}

/** Needed only where something else than the page's own analytics is to be used. */
export const AnalyticsContextProvider = createContext<Analytics>({
  ...sessionManagers,
  reportQepEvent,
  reportSessionAwareQepEvent,
  withActionSurface,
});

export function useAnalytics(): Analytics {
  return useContext(AnalyticsContextProvider);
}
