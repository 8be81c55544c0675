import { isStep } from './item-kinds.ts';
import type { CoworkItem, CoworkSessionState } from './session-state.ts';

/** One turn of a session, for those who follow only that: its items, plan and progress. */
export interface CoworkTurnState
  extends Pick<
    CoworkSessionState,
    'items' | 'planStepByItem' | 'currentPlan' | 'turnProgress' | 'tokenUsage'
  > {
  sessionId: string;
  turnId: string;
  /** "historical": the session has gone on to a later turn, and how this one ended is unknown. */
  status: 'loading' | 'live' | 'terminal' | 'historical';
  /** How it ended, with the status "terminal". */
  terminalState: 'completed' | 'interrupted' | 'failed' | null;
  latestRevision: string | null;
  hasAdvancedPastTurn: boolean;
}

/** The answer of a turn, and what the agent said on the way there. */
export function agentMessagesOf(items: Iterable<CoworkItem>): {
  final: string | undefined;
  intermediate: string[];
} {
  const texts = Array.from(items).flatMap((item) =>
    item.type === 'agentMessage' && item.text ? [item.text] : [],
  );
  return { final: texts.at(-1), intermediate: texts.slice(0, -1) };
}

/** What the agent did, without what it thought and said. */
export function countSteps(items: Iterable<CoworkItem>): number {
  return Array.from(items).filter(isStep).length;
}
