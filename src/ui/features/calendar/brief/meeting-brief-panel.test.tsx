/*
 * Opens the panel against faked services and checks what it shows after a saved wish, an outage,
 * and changes to the meeting. The fakes read the variables below at the time of the call, so a
 * test steers the next answer by assigning them first. These variables are shared and not reset,
 * so what one test leaves behind is what the next one starts with.
 */
import { useAtomValue } from 'jotai';
import { MemoryRouter } from 'react-router';
import { NEVER, type Observable, of, Subject, throwError } from 'rxjs';
import { expect, test } from 'vitest';
import type { SearchHit } from '#api/records/search-hit.ts';
import { toCalendarEvent } from '#meeting-model/calendar-event.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { cloudIsBack$ } from '#ui/page/queries/cloud-is-back.ts';
import { calendarEventsAtom } from '../events/calendar-events.ts';
import { MeetingBriefPanel } from './meeting-brief-panel.tsx';

/**
 * A Subject doesn't replay, so a list pushed here reaches only those already listening. The tests
 * push after the panel has shown its brief.
 */
const nextEvents = new Subject<SearchHit[]>();
let wish = '';
/**
 * Until a test assigns an answer, a request stays pending instead of failing.
 */
let answer: Observable<unknown> = NEVER;
let ofDay: SearchHit[] = [];
/**
 * Gets one entry per request, so that a test can prove that nothing was asked.
 */
const asked: string[] = [];
/**
 * The text may be JSON, which becomes a brief, or prose, which doesn't.
 */
const saying = (text: string) =>
  of({
    messages: [{ messageType: { case: 'assistantMessage', value: { text } } }],
    progressUpdates: [],
  });

const main = startTestProcess();
main.provide('calendar-events', {
  getCachedCalendarEvents: async () => undefined,
  calendarEventsUpdates: () => nextEvents,
});
// The cache is empty and doesn't keep anything, so a brief on screen has to come from the current
// answer.
main.provide('meeting-brief', {
  briefUpdates: () => NEVER,
  getCachedBrief: async () => undefined,
  cacheBrief: async () => {},
});
main.provide('hvk-api', {
  callApiV2: (async () => ({ results: [], events: ofDay })) as never,
  grpc: {
    getConversationResponse: ((...parts: unknown[]) => {
      asked.push(JSON.stringify(parts));
      return answer;
    }) as never,
  } as never,
});
main.provide('vesk-auth', { listenForSignIn: () => NEVER });
main.provide('unsent-texts', {
  readText: async () => ({ written: '', sent: '' }),
  keepText: async () => {},
});
// Reading returns the wish under whichever key was asked for, and saving takes the first value, so
// the fake doesn't depend on the key's name.
main.provide('user-metadata', {
  getUserMetadata: async ([key = '']) => ({ [key]: wish }),
  async setUserMetadata(metadata) {
    [wish = ''] = Object.values(metadata);
  },
});
main.provide('product-logging', { reportQepEvent: async () => undefined });
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [
    {
      featureName: 'vesk_growth_2026_05_22_meeting_prep_tuning',
      source: 'experiment_kit',
      value: true,
    },
  ],
  listenForFeatures: () => NEVER,
});

/**
 * The fields are spread last, so a test can override the uuid and the end, which otherwise lies
 * long in the past.
 */
const meeting = (fields: SearchHit): SearchHit => ({ uuid: 'a', end_time: 1, ...fields });
const openPanel = (record: SearchHit) =>
  renderInTheme(
    <MemoryRouter>
      <MeetingBriefPanel event={toCalendarEvent(record)} />
      <KnownEvents />
    </MemoryRouter>,
  );

/** Tells when the page has learned of a change. */
function KnownEvents() {
  // Reads "0 known" for an empty list but has no number while the atom is undefined, so an empty
  // list that arrived can be told from none.
  return <output>{useAtomValue(calendarEventsAtom)?.length} known</output>;
}

test('a wish that leaves no brief can be taken back', async () => {
  // The panel offers its tuning button beside a failure only when a wish is set, so the first step
  // needs one.
  wish = 'Answer in prose';
  answer = saying('Certainly, here is what I know.');
  const screen = await openPanel(meeting({ title: 'Review' }));
  await expect.element(screen.getByRole('alert')).toBeVisible();
  await screen.getByRole('button', { name: 'Tune prompt' }).click();
  await expect.element(screen.getByRole('textbox')).toHaveValue('Answer in prose');

  // The brief that comes has no background, beside which the button would stand.
  answer = saying('{"predictedQuestions": [{"question": "When?", "answer": "Soon"}]}');
  await screen.getByRole('textbox').fill('Only questions');
  await screen.getByRole('button', { name: 'Save' }).click();
  await expect.element(screen.getByRole('button', { name: 'When?' })).toBeVisible();
  await expect.element(screen.getByText(/^Saved!/)).toBeVisible();
  await expect.element(screen.getByRole('button', { name: 'Tune prompt' })).toBeVisible();
});

test('what the cloud could not prepare comes by itself once it is back', async () => {
  wish = '';
  answer = throwError(() => new Error('away'));
  const screen = await openPanel(meeting({ uuid: 'b', title: 'Planning' }));
  await expect.element(screen.getByRole('alert')).toBeVisible();
  answer = saying('{"predictedQuestions": [{"question": "Where?", "answer": "Here"}]}');
  cloudIsBack$.next();
  await expect.element(screen.getByRole('button', { name: 'Where?' })).toBeVisible();
});

test('a meeting that was changed and then called off stays as it was last', async () => {
  answer = saying('{"background": "Prices"}');
  const screen = await openPanel(meeting({ title: 'Prices', provider_updated_at_ms: 1 }));
  await expect.element(screen.getByRole('heading', { name: 'Background' })).toBeVisible();
  // The timestamp 2 is not below the 1 that the panel was opened with, so this version replaces
  // it.
  nextEvents.next([meeting({ title: 'New prices', provider_updated_at_ms: 2 })]);
  await expect.element(screen.getByText('Meeting prep – New prices')).toBeVisible();
  await expect.element(screen.getByRole('heading', { name: 'Background' })).toBeVisible();

  // Emptied once the brief is visible, so that only requests caused by the cancellation are
  // counted.
  asked.length = 0;
  nextEvents.next([]);
  // Waits for the empty list to arrive. The title is already right before that, so the checks
  // below would otherwise prove nothing.
  await expect.element(screen.getByText('0 known')).toBeVisible();
  await expect.element(screen.getByText('Meeting prep – New prices')).toBeVisible();
  expect(asked).toEqual([]);
});

test('a meeting of tomorrow is as that day has it now', async () => {
  answer = saying('{"background": "Prices"}');
  const tomorrow = Date.now() + 24 * 60 * 60_000;
  const times = { start_time: tomorrow, end_time: tomorrow + 60_000 };
  // The day's answer carries timestamp 2 against the 1 of the opened record, so its title is the
  // one expected.
  ofDay = [meeting({ ...times, title: 'Contract', provider_updated_at_ms: 2 })];
  const screen = await openPanel(meeting({ ...times, title: 'Prices', provider_updated_at_ms: 1 }));
  await expect.element(screen.getByText('Meeting prep – Contract')).toBeVisible();
});
