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
 * as properties.
 */
export async function reportSessionAwareQepEvent(
  types: readonly SessionType[],
  build: (ids: SessionIds) => QepEvent,
  options?: SessionAwareOptions,
): Promise<QepEvent | undefined> {
  const ids: SessionIds = {};
  for (const type of types) {
    const { manager, property } = sessions[type];
    const id = await resolveSessionAwareId(manager, options);
    if (!id) return undefined;
    ids[property] = id;
  }
  return reportQepEvent(build(ids));
}
