/*
 * Keeps onboarding checklists in step with the cloud and shares them among the components that
 * show them. Every refresh publishes its outcome to one subject; each checklist's stream picks out
 * its own answers and in turn starts refreshes on mount, on focus and at intervals. The hook reads
 * the result through an atom that falls back on the steps stored for the account, and writes known
 * steps back there. Ticking a step goes to the cloud first and then through the same refresh, so
 * all who show the list see it.
 */
import { type Atom, atom, useAtomValue, useSetAtom } from 'jotai';
import { useCallback, useEffect } from 'react';
import {
  defer,
  EMPTY,
  filter,
  fromEvent,
  ignoreElements,
  interval,
  map,
  merge,
  mergeMap,
  of,
  Subject,
  scan,
  switchMap,
} from 'rxjs';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ChecklistModule } from '#services/continuous-onboarding/contract.ts';
import { followedBy } from '../followed.ts';
import { storedAtom } from '../settings/stored-atom.ts';
import { accountAtom, useAccount } from '../sign-in/sign-in.ts';

const log = tagged('useContinuousOnboarding');

export type ChecklistItems = readonly ChecklistModule[];

const refreshIntervalMs = 10_000;

/** What the cloud has said, whoever asked. Without items: it could not be asked. */
const answers = new Subject<{ checklistId: string; items: ChecklistItems | undefined }>();

/**
 * A checklist that the cloud keeps, in step with it while somebody looks at it: the user may do a step
 * in another window, or on another machine. Null while the cloud has never answered.
 */
const checklistAtom = followedBy((checklistId: string) => {
  // Written as answers pass through and read at each tick below. A complete list is no longer
  // asked for at intervals, though gaining focus still refreshes it.
  let isComplete = false;
  // An answer without items repeats the last good one: nothing, two steps, nothing comes out as
  // null, two steps, the same two steps.
  const own = answers.pipe(
    filter((answer) => answer.checklistId === checklistId),
    scan((last: ChecklistItems | null, { items }) => items ?? last, null),
    map((items) => {
      isComplete = items !== null && isChecklistComplete(items);
      return items;
    }),
  );
  const gainsFocus = fromEvent(window, 'focus');
  // The current focus is read on subscription, because a window that already has focus sends no
  // event for it.
  const hasFocus = merge(
    defer(() => of(document.hasFocus())),
    gainsFocus.pipe(map(() => true)),
    fromEvent(window, 'blur').pipe(map(() => false)),
  );
  // Losing focus ends the interval, and gaining it starts a new one, so the next tick comes 10
  // seconds later.
  const again = hasFocus.pipe(
    switchMap((isFocused) => (isFocused ? interval(refreshIntervalMs) : EMPTY)),
    filter(() => !isComplete),
  );
  // The refreshes only matter for what they publish to `answers`, so their own results are
  // dropped.
  const refreshes = merge(of('mount'), gainsFocus, again).pipe(
    mergeMap(() => refreshChecklist(checklistId)),
    ignoreElements(),
  );
  // `own` is subscribed first, since a `Subject` replays nothing to those who come late.
  return merge(own, refreshes);
});

async function refreshChecklist(checklistId: string): Promise<void> {
  let items: ChecklistItems | undefined;
  try {
    items = await getp('continuous-onboarding').getOnboardingChecklist(checklistId);
  } catch (error) {
    log.errorRemoteNoPii('Failed to refresh continuous onboarding checklist', error);
  }
  // Published after a failure too, so that a list which couldn't be fetched differs from one still
  // being waited for.
  answers.next({ checklistId, items });
}

/**
 * Jotai tells atoms apart by identity, so a checklist must get the same atom on every render.
 */
const itemsAtoms = new Map<string, Atom<ChecklistItems | undefined>>();

/**
 * The steps of a checklist. Undefined until they are known: those of the last visit count until the
 * cloud has answered, and also when it can't.
 */
export function checklistItemsAtom(checklistId: string): Atom<ChecklistItems | undefined> {
  const known = itemsAtoms.get(checklistId);
  if (known) return known;
  const items = atom((get) => {
    const current = get(checklistAtom(checklistId));
    const last = get(lastItemsAtom(get(accountAtom)?.account_id, checklistId));
    // The cloud's answer wins over the stored steps. With neither, null gives an empty list, which
    // counts as complete, and undefined stays undefined.
    return current ?? last ?? (current === null ? noItems : undefined);
  });
  itemsAtoms.set(checklistId, items);
  return items;
}

/** The steps of a checklist, and how to tick them. */
export function useContinuousOnboarding(checklistId: string) {
  const checklistItems = useAtomValue(checklistItemsAtom(checklistId));
  const keep = useSetAtom(lastItemsAtom(useAccount()?.account_id, checklistId));
  useEffect(() => {
    // Unknown steps aren't stored, so they don't overwrite those of the last visit.
    if (checklistItems) keep(checklistItems);
  }, [checklistItems, keep]);

  const mark = useCallback(
    async (
      name: 'markChecklistMilestoneComplete' | 'markChecklistMilestoneIncomplete',
      milestoneId: string,
    ) => {
      // Must finish before the refresh, or the answer might lack the change. If it fails, the
      // caller gets the error and no refresh follows.
      await getp('continuous-onboarding')[name]([milestoneId]);
      await refreshChecklist(checklistId);
    },
    [checklistId],
  );
  return {
    checklistItems,
    checklistCompleted: checklistItems !== undefined && isChecklistComplete(checklistItems),
    markChecklistItemComplete: useCallback(
      (milestoneId: string) => mark('markChecklistMilestoneComplete', milestoneId),
      [mark],
    ),
    markChecklistItemIncomplete: useCallback(
      (milestoneId: string) => mark('markChecklistMilestoneIncomplete', milestoneId),
      [mark],
    ),
    refreshChecklistState: useCallback(() => refreshChecklist(checklistId), [checklistId]),
  };
}

/**
 * One shared array: a new one each time would count as a change and run the storing effect again.
 */
const noItems: ChecklistItems = [];

/**
 * A module that isn't in the list counts as incomplete.
 */
export function isChecklistModuleComplete(items: ChecklistItems, moduleId: string): boolean {
  return items.find((item) => item.moduleId === moduleId)?.isComplete ?? false;
}

/** A checklist without steps is complete, too. */
function isChecklistComplete(items: ChecklistItems): boolean {
  return items.every(({ isComplete }) => isComplete);
}

const lastItemsAtoms = new Map<string, ReturnType<typeof createLastItemsAtom>>();

function lastItemsAtom(accountId = '', checklistId: string) {
  // Both ids are in the key, so accounts don't see each other's steps: `steps` and `a1` give
  // `checklist.steps.a1`.
  const key = `checklist.${checklistId}.${accountId}`;
  const known = lastItemsAtoms.get(key) ?? createLastItemsAtom(key);
  lastItemsAtoms.set(key, known);
  return known;
}

function createLastItemsAtom(key: string) {
  return storedAtom<ChecklistItems | null>(key, null, isChecklistItems);
}

/**
 * Stored data may have another shape than the code expects, so each step is checked for the fields
 * used here. An empty list passes.
 */
function isChecklistItems(stored: unknown): stored is ChecklistItems {
  return (
    Array.isArray(stored) &&
    stored.every(
      (item) =>
        isRecord(item) &&
        typeof item.moduleId === 'string' &&
        typeof item.isComplete === 'boolean' &&
        Array.isArray(item.milestoneKeys),
    )
  );
}
