/*
 * Follows the task card through one turn of an agent, with a subject in place of the service that
 * reports the turn. The test pushes the changes itself and reads the text of the card after each:
 * loading, thinking, then the outcome.
 */
import { MemoryRouter } from 'react-router';
import { Subject } from 'rxjs';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { type CoworkStateChange, diffCoworkState } from '#chat-model/cowork/state-change.ts';
import type { CoworkTurnState } from '#chat-model/cowork/turn-state.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { CoworkTaskCard } from './cowork-task-card.tsx';

/**
 * The markdown signs are there to show that the card strips them, since the last check expects 'It
 * is in plan.md.'.
 */
const said: CoworkItem = {
  type: 'agentMessage',
  id: 'b',
  text: 'It is in **plan.md**.',
  phase: null,
  memoryCitation: null,
};
/**
 * A live turn with one web search, which is the step that the card counts in the end.
 */
const state: CoworkTurnState = {
  sessionId: 's',
  turnId: 't',
  status: 'live',
  terminalState: null,
  latestRevision: null,
  hasAdvancedPastTurn: false,
  currentPlan: null,
  planStepByItem: new Map(),
  tokenUsage: null,
  turnProgress: { status: 'thinking' },
  items: new Map([['a', { type: 'webSearch', id: 'a', query: 'harbor' }]]),
};

it('tells how far the agent is, and then what came of it', async () => {
  const changes = new Subject<CoworkStateChange<CoworkTurnState>>();
  // Declared with using, so the test process is disposed of when the test ends, also when a check
  // fails.
  using main = startTestProcess();
  main.provide('cowork-agent', { sessionObserveTurnState: () => changes });
  const task = {
    '.tag': 'cowork_background_task',
    title: 'Plan the harbor',
    folder_path: '/Harbor',
    session_id: 's',
    turn_id: 't',
  } as const;
  await renderInTheme(
    <MemoryRouter>
      <CoworkTaskCard task={task} />
    </MemoryRouter>,
  );
  const card = page.getByRole('button');
  await expect.element(card).toHaveTextContent('Plan the harborLoading your Havlund folder');
  // A plain Subject doesn't replay, so a change sent before the card subscribes would be lost.
  await expect.poll(() => changes.observed).toBe(true);
  changes.next(diffCoworkState(undefined, state));
  await expect.element(card).toHaveTextContent('Plan the harborThinking');
  // Adds the message to the search. Of these two items only one is counted as a step.
  const done: CoworkTurnState = {
    ...state,
    status: 'terminal',
    terminalState: 'completed',
    items: new Map([...state.items, ['b', said]]),
  };
  changes.next(diffCoworkState(state, done));
  await expect.element(card).toHaveTextContent('Plan the harborIt is in plan.md.Completed 1 step');
});
