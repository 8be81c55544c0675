import { atom } from 'jotai';
import { firstLoginAtom } from '#ui/features/omnibox/entry.ts';
import { checklistItemsAtom } from '#ui/page/onboarding/continuous-onboarding.ts';
import { nuxChecklistId, nuxChecklistItems } from '#ui/page/onboarding/first-steps.ts';
import { onboardingValuesAtom } from '#ui/page/onboarding/onboarding-values.ts';
import { isBoolean, storedAtom } from '#ui/page/settings/stored-atom.ts';
import { accountAtom } from '#ui/page/sign-in/sign-in.ts';
import { csmStatusAtom } from './csm-status.ts';
import { type ChecklistDecision, decideChecklist } from './decide-checklist.ts';

const moduleIds: readonly string[] = Object.values(nuxChecklistItems).map(
  ({ moduleId }) => moduleId,
);

/** By account: several people may use this machine. */
const dismissals = new Map<string, ReturnType<typeof createDismissal>>();

function createDismissal(accountId: string) {
  const isKept = (stored: unknown): stored is boolean | null => isBoolean(stored);
  return storedAtom<boolean | null>(`checklistDismissed.${accountId}`, null, isKept);
}

function dismissalOf(accountId: string) {
  const known = dismissals.get(accountId) ?? createDismissal(accountId);
  dismissals.set(accountId, known);
  return known;
}

/** Whether the checklist stands in the place of the tabs. Nothing is asked for once it never will. */
export const checklistDecisionAtom = atom((get): ChecklistDecision => {
  const accountId = get(accountAtom)?.account_id;
  if (!accountId) return 'pending';
  const isDismissed = get(dismissalOf(accountId)) ?? undefined;
  if (isDismissed) return 'never';
  const facts = {
    isDismissed,
    csmStatus: get(csmStatusAtom) ?? 'loading',
    firstShownMs: get(onboardingValuesAtom)?.onboardingChecklistNuxV2FirstShownMs,
    firstLoginMs: get(firstLoginAtom),
    steps: get(checklistItemsAtom(nuxChecklistId))?.filter(({ moduleId }) =>
      moduleIds.includes(moduleId),
    ),
  };
  return decideChecklist(facts, Date.now());
});

/** True for good. False keeps it when all steps are done, until the user has seen that. */
export const checklistDismissedAtom = atom(null, (get, set, isDismissed: boolean) => {
  const accountId = get(accountAtom)?.account_id;
  if (accountId) set(dismissalOf(accountId), isDismissed);
});
