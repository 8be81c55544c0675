import type { QepEvent } from '#services/product-logging/contract.ts';
import { reportQepEvent } from '../events/report-event.ts';
import { resolveSessionAwareId, type SessionAwareOptions } from './session-aware-id.ts';
import {
  explicitAnswersSessionManager,
  searchAttemptSessionManager,
  searchSessionManager,
  veskSessionManager,
} from './session-managers.ts';

/** By type: the session and the property in which events name it. */
const sessions = {
  'vesk-session': { manager: veskSessionManager, property: 'veskSessionId' },
  'search-session': { manager: searchSessionManager, property: 'searchSessionId' },
  'search-attempt': { manager: searchAttemptSessionManager, property: 'searchAttemptId' },
  'answers-session': { manager: explicitAnswersSessionManager, property: 'veskAnswersSessionId' },
} as const;

export type SessionType = keyof typeof sessions;

export type SessionIds = Partial<Record<(typeof sessions)[SessionType]['property'], string>>;

/**
 * Reports an event that belongs to sessions, which begin with it if need be. `build` gets their ids
 * as properties. Nobody waits for it, and it never fails.
 */
export function reportSessionAwareQepEvent(
  types: readonly SessionType[],
  build: (ids: SessionIds) => QepEvent,
  options?: SessionAwareOptions,
): void {
  reportWithIds(types, build, options).catch(() => {});
}

async function reportWithIds(
  types: readonly SessionType[],
  build: (ids: SessionIds) => QepEvent,
  options: SessionAwareOptions | undefined,
): Promise<void> {
  const ids: SessionIds = {};
  for (const type of types) {
    const { manager, property } = sessions[type];
    const id = await resolveSessionAwareId(manager, options);
    if (!id) return;
    ids[property] = id;
  }
  reportQepEvent(build(ids));
}
