/** Whether somebody of the maker looks after this customer, who then needs no checklist. */
export type CsmStatus = 'loading' | 'error' | 'isCsm' | 'notCsm';

/** Undefined is what isn't known yet. */
export interface ChecklistFacts {
  /** Whether the checklist is gone for good, as an earlier visit has stored it. */
  isDismissed: boolean | undefined;
  csmStatus: CsmStatus;
  /** When the checklist was first shown, in milliseconds since the epoch; 0 for never. */
  firstShownMs: number | undefined;
  /** When the user first signed in, in milliseconds since the epoch. */
  firstLoginMs: number | undefined;
  /** The states of the steps that this page knows. */
  steps: readonly { isComplete: boolean }[] | undefined;
}

/** Who has come earlier knows the application, and never gets the checklist. */
const newUsersSince = Date.UTC(2026, 8, 1);

/** After so long the checklist has nothing new to say. */
const offeredForMs = 30 * 24 * 60 * 60_000;

/** "never" can be kept: it will be the same at the next visit. */
export type ChecklistDecision = 'pending' | 'shown' | 'hidden' | 'never';

export function decideChecklist(facts: ChecklistFacts, now: number): ChecklistDecision {
  const { isDismissed, csmStatus, firstShownMs, firstLoginMs, steps } = facts;
  if (isDismissed) return 'never';
  const wasShown = firstShownMs !== undefined && firstShownMs > 0;
  if (wasShown && now - firstShownMs >= offeredForMs) return 'never';
  const isKnownUser = firstLoginMs !== undefined && firstLoginMs < newUsersSince;
  if (isKnownUser && firstShownMs === 0) return 'never';
  if (csmStatus === 'isCsm' || csmStatus === 'error') return 'hidden';
  if (steps?.length === 0) return 'hidden';
  const isPending =
    csmStatus === 'loading' || !steps || firstShownMs === undefined || firstLoginMs === undefined;
  if (isPending) return 'pending';
  // Whoever had done it all before sees no list of it.
  const isNews = isDismissed === false || steps.some(({ isComplete }) => !isComplete);
  return isNews ? 'shown' : 'never';
}
