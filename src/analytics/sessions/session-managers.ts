import { createSessionManager, type SessionManager } from './session-manager.ts';

// The sessions of this page.

/** While the user works in the window. Every event tells its id. */
export const veskSessionManager = createSessionManager('vesk-session', {
  timeout: 60_000,
  timeoutEndReason: 'vesk_session_timeout',
});

/** The attempts to find one thing. */
export const searchSessionManager = createSessionManager('search-session', {
  timeout: 60_000,
  timeoutEndReason: 'search_session_timeout',
});

export const searchAttemptSessionManager = createSessionManager('search-attempt');

/** Questions to the assistant that come from a search. */
export const explicitAnswersSessionManager = createSessionManager('answers-session', {
  timeout: 180_000,
  timeoutEndReason: 'answers_session_timeout',
});

/** While the user reads an answer that they asked for. */
export const explicitAnswerDwellManager = createSessionManager('explicit-answer-dwell');

/** While the user reads an answer that came by itself. */
export const implicitAnswerDwellManager = createSessionManager('implicit-answer-dwell');

export const sessionManagers = {
  veskSessionManager,
  searchSessionManager,
  searchAttemptSessionManager,
  explicitAnswersSessionManager,
  explicitAnswerDwellManager,
  implicitAnswerDwellManager,
};

export type SessionManagers = Record<keyof typeof sessionManagers, SessionManager>;

/** Why an attempt to search ended. */
export const SearchAttemptEndReason = {
  PARENT_SESSION_ENDED: 'parent_session_ended',
  QUERY_MANUALLY_CLEARED: 'query_manually_cleared',
  ESC_PRESSED: 'esc_pressed',
} as const;
