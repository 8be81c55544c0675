/*
 * Provides a fake agent service to a test's other process. One subject holds the whole state and
 * another the list of sessions; `change` merges fields into the state, and whoever observes it
 * gets differences, as the real consumer folds changes and not whole states. The mocks are
 * returned so that a test can look at their calls or give them other answers.
 */
import { BehaviorSubject, map, Observable } from 'rxjs';
import { vi } from 'vitest';
import type { CoworkItem, CoworkSessionState } from '#chat-model/cowork/session-state.ts';
import { diffCoworkState } from '#chat-model/cowork/state-change.ts';
import type { TestProcess } from '#runtime/test-process.ts';
import type { CoworkAgentService, CoworkSession } from '#services/cowork-agent/contract.ts';

export const session: CoworkSession = {
  id: 'session',
  title: 'Tidy up the harbor',
  rootDirectory: '/Harbor',
  isTemporaryRoot: false,
  createdAt: 1,
  lastUpdatedAt: 1,
  isActive: true,
  status: 'idle',
};

/**
 * Shared by all tests. `change` puts a new object in its place, so pass new maps to it rather than
 * fill these.
 */
const nothingYet: CoworkSessionState = {
  collaborationMode: 'default',
  currentTurn: null,
  turnProgress: { status: 'idle' },
  items: new Map(),
  currentPlan: null,
  planStepByItem: new Map(),
  tokenUsage: null,
  isConnectionLost: false,
};

export const question = (id: string, text: string): CoworkItem => ({
  type: 'userMessage',
  id,
  content: [{ type: 'text', text, text_elements: [] }],
});

/** The service with one open session, whose state the test changes. What pages ask of it is noted. */
export function provideCoworkAgent(other: TestProcess, sessions = [session]) {
  // Made anew at each call, so that no test starts with the state of another.
  const state = new BehaviorSubject(nothingYet);
  const listed = new BehaviorSubject(sessions);
  // `fileGetMetadata` has no answer of its own; a test that needs one has to give it.
  // `sessionCreate` answers with the default session whatever folder it is asked for.
  const calls = {
    sessionGetAll: vi.fn<CoworkAgentService['sessionGetAll']>(async () => listed.value),
    sessionEnsure: vi.fn<CoworkAgentService['sessionEnsure']>(async (id) => id),
    sessionCreate: vi.fn<CoworkAgentService['sessionCreate']>(async () => session),
    sessionSendPrompt: vi.fn<CoworkAgentService['sessionSendPrompt']>(async () => undefined),
    sessionRespondToServerRequest: vi.fn<CoworkAgentService['sessionRespondToServerRequest']>(
      async () => undefined,
    ),
    sessionInterruptTurn: vi.fn<CoworkAgentService['sessionInterruptTurn']>(async () => undefined),
    fileGetMetadata: vi.fn<CoworkAgentService['fileGetMetadata']>(),
    folderGetSharingStatus: vi.fn<CoworkAgentService['folderGetSharingStatus']>(async () => ({
      mayHaveSharedContent: true,
    })),
  };
  other.provide('cowork-agent', {
    ...calls,
    // Not a mock, like the two observers below: calls of these can't be checked.
    sessionPreWarm: () => undefined,
    sessionObserve: () => listed,
    sessionObserveState: () =>
      new Observable((observer) => {
        // Kept for each observer by itself. One that comes late gets a difference from undefined
        // first, which has to carry the whole state, and after that what changed since its own
        // last one.
        let before: CoworkSessionState | undefined;
        return state
          .pipe(
            map((next) => {
              const change = diffCoworkState(before, next);
              before = next;
              return change;
            }),
          )
          .subscribe(observer);
      }),
  });
  return {
    ...calls,
    listed,
    // The merge is shallow: `{ isConnectionLost: true }` leaves the items alone, but a new
    // `turnProgress` has to be given whole.
    change: (fields: Partial<CoworkSessionState>) => state.next({ ...state.value, ...fields }),
  };
}
