/*
 * Checks which step a plan begins with and what number the user sees, for newcomers and for those
 * who left or finished elsewhere. Each row changes a few facts of a base user, and the place is
 * worked out from the finished plan.
 */
import { expect, test } from 'vitest';
import { makePlan, type PlanFacts } from './onboarding-plan.ts';

const nothing = { variant: '', stage: '' };
const colleague: PlanFacts = {
  stored: nothing,
  isAdmin: false,
  hasToldWork: false,
  hasBrowserProfiles: true,
};
const admin = { ...colleague, isAdmin: true };
/**
 * Returns only the stored part, to be spread last over a user's other facts.
 */
const at = (variant: string, stage: string) => ({ stored: { variant, stage } });

test.each<[who: string, facts: PlanFacts, current: string, place: string]>([
  ['a new colleague', colleague, 'Profiling', '1 of 3'],
  ['one without a browser', { ...colleague, hasBrowserProfiles: false }, 'Profiling', '1 of 2'],
  ['a new administrator', admin, 'profile-company-info', '1 of 5'],
  [
    'one who left the apps',
    { ...admin, ...at('SELF_SERVE_V3', 'APP-SUITE') },
    'app-suite',
    '2 of 5',
  ],
  [
    'one who left the folders',
    { ...admin, ...at('DESKTOP_V3', 'LOCALFILES') },
    'LocalFiles',
    '5 of 5',
  ],
  [
    'one done on the web',
    { ...admin, ...at('SELF_SERVE_V3', 'COMPLETE') },
    'BrowserProfiles',
    '4 of 5',
  ],
  [
    'a colleague who has answered and left',
    { ...colleague, hasToldWork: true, ...at('DESKTOP_V3', 'BROWSERPROFILES') },
    'BrowserProfiles',
    '2 of 3',
  ],
  ['a step that is gone', { ...colleague, ...at('DESKTOP_V3', 'APPS') }, 'Profiling', '1 of 3'],
])('%s begins where there is something left', (_who, facts, current, place) => {
  const plan = makePlan(facts);
  expect(plan.current).toBe(current);
  // Steps done elsewhere count as well. For the one done on the web, three steps came before and
  // two are left: 3 + 0 + 1 gives 4, of 3 + 2 = 5.
  const number = plan.countBefore + plan.steps.indexOf(plan.current) + 1;
  expect(`${number} of ${plan.countBefore + plan.steps.length}`).toBe(place);
});
