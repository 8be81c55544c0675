import { expect, test } from 'vitest';
import { readPlan } from './read-plan.ts';

test.each([
  ['Lists the open risks every Monday morning', 'Lists the open risks', '0 9 * * 1'],
  ['Every weekday at 17:30, tell me what is new', 'Tell me what is new', '30 17 * * 1,2,3,4,5'],
  ['Summarize Slack every Friday at 4pm', 'Summarize Slack', '0 16 * * 5'],
  ['On Tuesdays and Thursdays, list my tasks', 'List my tasks', '0 9 * * 2,4'],
  ['Give me a daily digest of Atlas', 'Give me a digest of Atlas', '0 9 * * *'],
  ['List the costs on the first of every month.', 'List the costs.', '0 9 1 * *'],
])('%s', (wish, task, rule) => {
  const { plan, ...found } = readPlan(wish, 'Europe/Paris');
  expect(found).toEqual({ task });
  expect(plan?.rule).toBe(`CRON_TZ=Europe/Paris ${rule}`);
});

test('what is told is what the rule says', () => {
  expect(readPlan('Look every two hours', 'UTC').plan).toEqual({
    rule: '@every 120m',
    told: 'every 2 hours',
  });
  expect(readPlan('Look each evening', 'UTC').plan?.told).toBe('every day at 6:00 PM');
});

test.each([
  'Prepare the meeting on Monday',
  'Tell me what every team has spent',
  'Collect last week’s questions',
  'Meet at 9',
])('plans nothing: %s', (wish) => {
  expect(readPlan(wish, 'UTC')).toEqual({ task: wish });
});
