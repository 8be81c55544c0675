/*
 * Checks decideChecklist against a table of cases. Each case changes a few facts of a new user,
 * for whom the checklist is shown, so its name tells what makes the difference. The current time
 * is fixed, which makes ages exact.
 */
import { expect, test } from 'vitest';
import { type ChecklistFacts, decideChecklist } from './decide-checklist.ts';

/**
 * Later than newUsersSince, so that someone who first signs in at this moment counts as new.
 */
const now = Date.UTC(2027, 0, 4);
const dayMs = 24 * 60 * 60_000;
const open = [{ isComplete: false }, { isComplete: true }];
const done = [{ isComplete: true }];
/**
 * The 0 says that the checklist is known never to have been shown; undefined would leave the
 * decision pending.
 */
const newUser: ChecklistFacts = {
  isDismissed: undefined,
  csmStatus: 'notCsm',
  firstShownMs: 0,
  firstLoginMs: now,
  steps: open,
};
/**
 * Before newUsersSince, which gives 'never' together with a firstShownMs of 0.
 */
const since2025 = { firstLoginMs: Date.UTC(2025, 9, 6) };

test.each<[string, Partial<ChecklistFacts>, string]>([
  ['new users have it', {}, 'shown'],
  ['who has come before doesn’t, whatever else is still unknown', since2025, 'never'],
  ['… unless it was shown once', { ...since2025, firstShownMs: now - dayMs }, 'shown'],
  ['it is over after a month', { firstShownMs: now - 30 * dayMs }, 'never'],
  ['it stays away once dismissed', { isDismissed: true }, 'never'],
  ['done before it was ever shown', { steps: done }, 'never'],
  [
    'done while it was shown: the user has yet to see that',
    { isDismissed: false, steps: done },
    'shown',
  ],
  ['no steps that this page knows', { steps: [] }, 'hidden'],
  ['somebody looks after the customer', { csmStatus: 'isCsm' }, 'hidden'],
  ['nobody can say so', { csmStatus: 'error', steps: undefined }, 'hidden'],
  ['the cloud has not answered', { steps: undefined }, 'pending'],
  ['the first login is unknown', { firstLoginMs: undefined }, 'pending'],
])('%s', (_, facts, decision) => {
  // The case is spread last, so that an explicit undefined in it replaces the default too.
  expect(decideChecklist({ ...newUser, ...facts }, now)).toBe(decision);
});
