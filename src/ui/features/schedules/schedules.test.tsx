/*
 * Runs the schedule dialog in a browser against a small cloud that lives in this module. The fake
 * API reads and replaces the shared records, and the variables beside them let a test hold back a
 * change, refuse it or lose its answer. Most of this is set anew before each test, which then
 * shows the dialog, acts as a user would, and checks both the page and the records.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ApiResponseError } from '#api/api-response-error.ts';
import type { AgentScheduleRecord } from '#api/records/agent.ts';
import type { RouteArgument } from '#api/route-table.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ScheduleModal, type ScheduleModalProps } from './agents/schedule-modal.tsx';
import { startAgentSchedules } from './agents/start-agent-schedules.ts';

const other = startTestProcess();
let records: AgentScheduleRecord[];
/** Refuses the next change. */
let refusal: Error | undefined;
/**
 * While this is set, changes wait for it to resolve, so that a test can look at the page before
 * the cloud has answered.
 */
let gate: PromiseWithResolvers<void> | undefined;
/** The cloud does what it is asked, and nobody hears of it. */
let isLost = false;

/**
 * Listing returns before the gate and the refusal are looked at, so the dialog can still read its
 * schedules while a change is held back or refused.
 */
const call = vi.fn(async (route: string, argument: never) => {
  if (route === 'agentSchedulerListSchedulesForUser') {
    if (isLost) throw new Error('No answer');
    const { cursor } = argument as { cursor?: string };
    // In pages of one, as each has to be asked for.
    const place = Number(cursor ?? 0);
    // An empty cursor ends the list. With four records the cursors are 1, 2, 3 and then empty, so
    // a whole listing takes four calls.
    const next = place + 1 < records.length ? String(place + 1) : '';
    return { schedules: records.slice(place, place + 1), next_cursor: next };
  }
  // The refusal is read after the wait, so a test may still set or clear it while the change is
  // held.
  await gate?.promise;
  if (refusal) throw refusal;
  switch (route) {
    case 'agentSchedulerCreateSchedule': {
      const created = { id: `new-${records.length}`, ...(argument as AgentScheduleRecord) };
      records = [...records, created];
      // The record is already stored when the answer is lost, so the caller can't tell this from a
      // schedule that was never made.
      if (isLost) throw new Error('No answer');
      return { schedule: created };
    }
    case 'agentSchedulerUpdateSchedule': {
      const { schedule_id, changes } = argument as RouteArgument<'agentSchedulerUpdateSchedule'>;
      if (!records.some(({ id }) => id === schedule_id)) {
        throw new ApiResponseError('agent_scheduler/update_schedule', 404, {});
      }
      // Each change names its kind in ".tag"; the other fields are those of the record and are
      // laid over it, later ones winning.
      const fields = changes.map(({ change: { '.tag': _, ...field } }) => field);
      records = records.map((it) =>
        it.id === schedule_id ? Object.assign({}, it, ...fields) : it,
      );
      return { schedule: records.find(({ id }) => id === schedule_id) };
    }
    // Any other route counts as deleting. An id that isn't there is no error.
    default: {
      const { schedule_id } = argument as { schedule_id: string };
      records = records.filter(({ id }) => id !== schedule_id);
      return {};
    }
  }
});
other.provide('hvk-api', { callApiV2: call as never });

/**
 * Stands in for the store of unsent texts, by field id. A test can fill it beforehand to play a
 * form that was left behind.
 */
let kept: Record<string, string>;
other.provide('unsent-texts', {
  readText: async (fieldId) => ({ written: kept[fieldId] ?? '', sent: '' }),
  findTexts: async () => [],
  async keepText(fieldId, { written }) {
    kept[fieldId] = written;
  },
});

const record = (id: string, rule: string, payload: object, paused = false) => ({
  id,
  schedule: { cron_expression: rule },
  paused,
  trigger: { payload },
});

beforeEach(() => {
  refusal = undefined;
  gate = undefined;
  kept = {};
  call.mockClear();
  // Two schedules belong to a1: "daily", and "odd", which is paused and whose minute 15 makes it a
  // rule that pages can't show. "broken" names no agent, and "other" belongs to a2.
  records = [
    record('daily', 'CRON_TZ=Europe/Stockholm 0 7 * * *', { app_id: 'a1', input: 'The night' }),
    record('broken', '@daily', { app_id: '' }),
    record('odd', 'CRON_TZ=UTC 15 7 1 * *', { app_id: 'a1' }, true),
    record('other', '@hourly', { app_id: 'a2', input: 'Not mine' }),
  ];
});

async function show(props: Partial<ScheduleModalProps> = {}) {
  // A new client for each dialog keeps cached lists from reaching the next test. Without retries a
  // failed query is reported at once.
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  const modal = (more: Partial<ScheduleModalProps>) => (
    <QueryClientProvider client={client}>
      <ScheduleModal
        open
        appId="a1"
        hasPublishedVersion
        initialView={{ kind: 'list' }}
        onRequestClose={() => {}}
        {...props}
        {...more}
      />
    </QueryClientProvider>
  );
  const screen = await renderInTheme(modal({}));
  // Renders again with the same client, so what was cached outlives closing and opening the
  // dialog. The props given here win over those of show.
  return { change: (more: Partial<ScheduleModalProps>) => screen.rerender(modal(more)) };
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
const alertWith = (hasText: string) => page.getByRole('alert').filter({ hasText });
/**
 * The calls of one route, each as a pair of route and argument.
 */
const sent = (route: string) => call.mock.calls.filter(([name]) => name === route);

it('lists the schedules of this agent, with those that only the cloud understands', async () => {
  await show({ hasPublishedVersion: false });
  await expect.element(page.getByText(/^Daily at 7:00 AM/)).toBeVisible();
  await expect.element(page.getByText('Custom schedule')).toBeVisible();
  await expect.element(page.getByText('Run agent')).toBeVisible();
  // query() doesn't wait, so this has to follow the checks that have waited for the list.
  expect(page.getByText('Not mine').query()).toBeNull();
  // A draft may be paused, but not taken up, and nobody has to point at anything to learn why.
  await expect.element(page.getByText(/^Publish this agent before/)).toBeVisible();
  await expect.element(page.getByRole('switch', { name: /Custom schedule/ })).toBeDisabled();
  await expect.element(page.getByRole('switch', { name: /The night/ })).toBeEnabled();
});

it('shows the hour that another machine has chosen when it is opened again', async () => {
  const { change } = await show();
  await expect.element(page.getByText(/7:00/)).toBeVisible();
  await change({ open: false });
  // Changed while the dialog is closed: the new hour can only appear if opening asks the cloud
  // again.
  records = [record('daily', 'CRON_TZ=Europe/Stockholm 0 8 * * *', { app_id: 'a1' })];
  await change({ open: true });
  await expect.element(page.getByText(/8:00/)).toBeVisible();
});

it('makes a schedule for chosen days, paused as long as the agent is a draft', async () => {
  const onBack = vi.fn();
  await show({ hasPublishedVersion: false, initialView: { kind: 'create' }, onBack });
  await page.getByRole('combobox', { name: 'Schedule frequency' }).click();
  await page.getByRole('option', { name: 'Specific days' }).click();
  // Friday is among the days offered at first, so pressing it takes it away: the rule below ends
  // in 1,2,3,4.
  await button('Friday').click();
  await button('Save').click();
  await expect.poll(() => onBack.mock.calls.length).toBe(1);
  // The zone is that of the machine that runs the test, so any is accepted. Hour 9 is that of the
  // default frequency.
  expect(sent('agentSchedulerCreateSchedule')[0]?.[1]).toMatchObject({
    schedule: { cron_expression: expect.stringMatching(/^CRON_TZ=\S+ 0 9 \* \* 1,2,3,4$/) },
    trigger: { payload: { app_id: 'a1', input: '', run_type: 'RECURRING' } },
    paused: true,
  });
});

it('makes one schedule, however often it is saved while answers of the cloud are lost', async () => {
  await show({ initialView: { kind: 'create' } });
  // The create call stores its record and then fails, and listing fails too, so the dialog can't
  // find out yet that the schedule exists.
  isLost = true;
  await button('Save').click();
  await expect.element(alertWith('We couldn’t save')).toBeVisible();
  isLost = false;
  await button('Save').click();
  await expect.element(page.getByText(/^Daily at 9:00 AM/)).toBeVisible();
  // The second save has to recognise the stored record instead of making another.
  expect(records.filter(({ id }) => id?.startsWith('new-'))).toHaveLength(1);
});

it('starts what was planned for an agent before it was published, and nothing of others', async () => {
  records.push(record('paused', '@daily', { app_id: 'a2' }, true));
  await startAgentSchedules(new QueryClient(), 'a1');
  // "odd" belongs to a1 and was paused, so its absence here shows that it was started. The one of
  // a2 has to stay paused.
  const paused = records.filter((one) => one.paused).map(({ id }) => id);
  expect(paused).toEqual(['paused']);
});

it('shows a change at once, and takes it back when the cloud refuses', async () => {
  await show();
  const toggle = page.getByRole('switch', { name: /The night/ });
  await expect.element(toggle).toBeChecked();
  // The change is held before it is refused. Without the gate, the switch might be back before its
  // new state could be seen.
  gate = Promise.withResolvers();
  refusal = new Error('No');
  await toggle.click();
  await expect.element(toggle).not.toBeChecked();
  gate.resolve();
  await expect.element(alertWith('Failed to change schedule')).toBeVisible();
  await expect.element(toggle).toBeChecked();
});

it('keeps a form that could not be saved, and forgets what ends after it was left', async () => {
  const onRequestClose = vi.fn();
  await show({ initialView: { kind: 'edit', itemId: 'daily' }, onRequestClose });
  const input = page.getByRole('textbox', { name: 'Input' });
  await input.fill('The whole night');
  refusal = new Error('No');
  await button('Save').click();
  await expect.element(alertWith('We couldn’t save')).toBeVisible();
  await expect.element(input).toHaveValue('The whole night');
  await button('Close').click();
  await button('Keep editing').click();
  await expect.element(input).toHaveValue('The whole night');

  // From here the save succeeds, but only after the user has closed the form while it was under
  // way.
  refusal = undefined;
  gate = Promise.withResolvers();
  await button('Save').click();
  await button('Close').click();
  expect(onRequestClose).toHaveBeenCalledOnce();
  gate.resolve();
  // A listing takes four calls here, so more than eight means that the list has been asked for a
  // third time, after the save.
  await expect.poll(() => sent('agentSchedulerListSchedulesForUser').length).toBeGreaterThan(8);
  await expect.element(page.getByText('The whole night')).toBeVisible();
  expect(page.getByRole('alert').query()).toBeNull();
  // The schedule still runs by the clocks of the place where it was made.
  const [saved] = records.filter(({ id }) => id === 'daily');
  expect(saved?.schedule).toEqual({ cron_expression: 'CRON_TZ=Europe/Stockholm 0 7 * * *' });
});

it('tells who has left the dialog that a schedule is still on', async () => {
  const { change } = await show();
  gate = Promise.withResolvers();
  refusal = new Error('No');
  // Switches the schedule off. The refusal arrives only after the dialog has closed, so the
  // message is looked for in the whole document.
  await page.getByRole('switch', { name: /The night/ }).click();
  await change({ open: false });
  gate.resolve();
  await expect.poll(() => document.body.textContent).toContain('Failed to change schedule');
});

it('keeps a rule that only the cloud understands until another one is chosen', async () => {
  await show({ initialView: { kind: 'edit', itemId: 'odd' } });
  // Looks the record up at each call, as every update replaces the array and the record.
  const ruleOf = () => records.find(({ id }) => id === 'odd')?.schedule?.cron_expression;
  await page.getByRole('textbox', { name: 'Input' }).fill('The month');
  await button('Save').click();
  // The text appears in the list once the form has been saved; pressing it opens the schedule
  // again for the second half.
  await page.getByText('The month').click();
  expect(ruleOf()).toBe('CRON_TZ=UTC 15 7 1 * *');
  await page.getByRole('combobox', { name: 'Schedule frequency' }).click();
  await page.getByRole('option', { name: 'Hourly' }).click();
  await button('Save').click();
  await expect.poll(ruleOf).toBe('@hourly');
});

it('has a form again that the application ended with, unless the cloud had made the schedule', async () => {
  // What an unfinished form leaves in the store: its input, and its frequency as a cron text.
  const left = { input: 'The week', rule: 'CRON_TZ=Europe/Stockholm 0 7 * * 1' };
  kept = { 'schedule-of-a1': JSON.stringify(left) };
  await show();
  await button('Add a new schedule').click();
  const input = page.getByRole('textbox', { name: 'Input' });
  await expect.element(input).toHaveValue('The week');
  await input.fill('The whole week');
  await expect.poll(() => kept['schedule-of-a1']).toContain('The whole week');
  await button('Save').click();
  await expect.element(page.getByText('The whole week')).toBeVisible();
  expect(records.at(-1)?.schedule).toEqual({ cron_expression: left.rule });
  // Once the schedule is made, the kept text is emptied, so that the form doesn't come back.
  await expect.poll(() => kept['schedule-of-a1']).toBe('');

  // The same form as the schedule just made, as if the application had ended between the cloud's
  // work and the emptying of the store. It has to be dropped, or the user would make the schedule
  // twice.
  kept = { 'schedule-of-a1': JSON.stringify({ ...left, input: 'The whole week' }) };
  await button('Add a new schedule').click();
  await expect.poll(() => kept['schedule-of-a1']).toBe('');
  await expect.element(input).toHaveValue('');
});

it('changes only what the user has, and saves what another machine has deleted meanwhile', async () => {
  await show({ initialView: { kind: 'edit', itemId: 'daily' } });
  const input = page.getByRole('textbox', { name: 'Input' });
  await expect.element(input).toHaveValue('The night');
  const changed = { app_id: 'a1', input: 'The night, briefly' };
  // Another machine changes the input while the form is open with the old one. Only the frequency
  // is changed here, so saving must leave the new input alone.
  records = records.map((it) =>
    it.id === 'daily' ? { ...it, trigger: { payload: changed } } : it,
  );
  await page.getByRole('combobox', { name: 'Schedule frequency' }).click();
  await page.getByRole('option', { name: 'Hourly' }).click();
  await button('Save').click();
  await page.getByText('The night, briefly').click();
  expect(records[0]).toMatchObject({
    schedule: { cron_expression: '@hourly' },
    trigger: { payload: changed },
  });

  await input.fill('The day');
  // Now the update meets a 404. The text still has to be saved, which happens as a new record at
  // the end of the list.
  records = records.filter(({ id }) => id !== 'daily');
  await button('Save').click();
  await expect.element(page.getByText('The day')).toBeVisible();
  expect(records.at(-1)).toMatchObject({ trigger: { payload: { input: 'The day' } } });
});

it('deletes after a question, which stays when that fails', async () => {
  await show({ initialView: { kind: 'edit', itemId: 'daily' } });
  await button('Delete').click();
  const question = page.getByRole('alertdialog');
  refusal = new Error('No');
  await question.getByRole('button', { name: 'Delete' }).click();
  await expect.element(question.getByRole('alert')).toBeVisible();
  refusal = undefined;
  await question.getByRole('button', { name: 'Delete' }).click();
  await expect.poll(() => question.query()).toBeNull();
  // Waits for the list to be back before looking for the deleted schedule, as the next check
  // doesn't wait.
  await expect.element(page.getByText('Custom schedule')).toBeVisible();
  expect(page.getByText('The night').query()).toBeNull();
});
