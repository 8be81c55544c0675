/*
 * Runs the meeting preparation hook against a mocked assistant, search and store of briefs. Each
 * test sets what the assistant will answer, calls fetchPrep and polls the hook's result until the
 * state arrives. Finished briefs come back through the same update stream that the mocked store
 * feeds. Stored briefs and prep states aren't cleared between tests, so each test uses event names
 * of its own.
 */
import { NEVER, type Observable, of, Subject, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { type MeetingBrief, parseMeetingBrief } from '#meeting-model/meeting-brief.ts';
import { meetingFactsKey, toMeetingBriefInput } from '#meeting-model/meeting-brief-input.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { CachedBrief, MeetingBriefUpdate } from '#services/meeting-brief/contract.ts';
import { useMeetingPrep } from './use-meeting-prep.ts';

const briefOf = (background: string) => parseMeetingBrief({ background }) as MeetingBrief;
const event = (uuid: string): CalendarEvent => ({
  uuid,
  title: uuid,
  startTime: 0,
  endTime: 1,
  allDay: false,
});
/**
 * One message from the assistant, with the answer's text and a progress line. Tests with a plain
 * answer leave the progress empty.
 */
const saying = (text: string, message = '') => ({
  messages: [{ messageType: { case: 'assistantMessage', value: { text } } }],
  progressUpdates: [{ message, description: '' }],
});

const updates = new Subject<MeetingBriefUpdate>();
const cached = new Map<string, CachedBrief>();
const written: string[] = [];
let answer: Observable<unknown> = NEVER;
/**
 * Reads answer when it is called, so a test has to assign the answer before it calls fetchPrep.
 */
const ask = vi.fn(() => answer);
const main = startTestProcess();
main.provide('vesk-auth', { listenForSignIn: () => NEVER });
main.provide('meeting-brief', {
  briefUpdates: () => updates,
  getCachedBrief: async (id) => cached.get(id),
  async cacheBrief(input, brief) {
    written.push(input.id);
    // An update whose madeFrom differs from that of the state on the page is ignored, so the mock
    // derives it from the very input it was given.
    updates.next({ eventId: input.id, brief, madeFrom: meetingFactsKey(input) });
  },
});
main.provide('hvk-api', {
  callApiV2: (async () => ({
    results: ['mpdm-maya--tomas-1', 'CONTRACTS for the crane'].map((title) => ({
      query_result: {
        '.tag': 'search_result',
        uuid: title,
        url: 'https://d.example/1',
        title,
        record_type: { '.tag': 'message' },
        connector_info: { connector_name: 'slack' },
      },
    })),
  })) as never,
  grpc: { getConversationResponse: ask } as never,
});
beforeEach(() => {
  ask.mockClear();
  written.length = 0;
});

test('an old brief shows at once and changes by itself', async () => {
  // This brief is stored as stale and without madeFrom; it must show all the same.
  cached.set('standup', { brief: briefOf('Old'), needsRefresh: true });
  const answers = new Subject();
  answer = answers;
  const { result } = await renderHook(() => useMeetingPrep(event('standup')));
  await expect.poll(() => result.current.briefData?.background).toBe('Old');
  // Showing a stored brief costs no request; the assistant is asked only after fetchPrep.
  expect(ask).not.toHaveBeenCalled();
  result.current.fetchPrep(event('standup'));
  await expect.poll(() => ask.mock.calls.length).toBe(1);
  // The old brief stays readable with status 'done' while the new one is made, instead of giving
  // way to a loading state.
  expect(result.current).toMatchObject({ status: 'done', briefData: { background: 'Old' } });
  // The JSON arrives inside a Markdown fence, which must be stripped before it can be parsed.
  answers.next(saying('```json\n{"background": "New"}\n```'));
  answers.complete();
  await expect.poll(() => result.current.briefData?.background).toBe('New');
  // The first title is a group chat's id and becomes 'Direct message'. The second begins with a
  // capital C as channel ids do, but its spaces and small letters keep it as it is.
  expect(result.current.briefData?.relatedDocs.map(({ title }) => title)).toEqual([
    'Direct message',
    'CONTRACTS for the crane',
  ]);
});

test('a meeting that has changed is prepared anew', async () => {
  const planned = event('planning');
  const madeFrom = meetingFactsKey(toMeetingBriefInput(planned));
  cached.set('planning', { brief: briefOf('Of the crane'), madeFrom, needsRefresh: false });
  const { result, rerender } = await renderHook((shown?: CalendarEvent) => useMeetingPrep(shown), {
    initialProps: planned,
  });
  await expect.poll(() => result.current.briefData?.background).toBe('Of the crane');

  const changed = { ...planned, title: 'Layoffs' };
  await rerender(changed);
  // The uuid is the same but the title isn't, so the facts differ and the brief about the crane
  // may not be shown for the new meeting.
  expect(result.current).toMatchObject({ status: 'idle' });
  answer = of(saying('{"background": "Of layoffs"}'));
  result.current.fetchPrep(changed);
  await expect.poll(() => result.current.briefData?.background).toBe('Of layoffs');
  // The single call is the one for the changed meeting; the planned one was served from the store.
  expect(ask).toHaveBeenCalledTimes(1);
});

test('an own wish is neither answered from what is stored nor stored', async () => {
  cached.set('review', { brief: briefOf('For all'), needsRefresh: false });
  answer = of(saying('{"background": "Short"}'));
  // The second argument is the user's own instruction. The stored brief 'For all' must not answer
  // it, and the result must not be written where it would replace that brief.
  const { result } = await renderHook(() => useMeetingPrep(event('review'), 'Be brief'));
  result.current.fetchPrep(event('review'));
  await expect.poll(() => result.current.briefData?.background).toBe('Short');
  expect(written).toEqual([]);
});

test.each([
  ['the assistant fails', () => of({ error: 'away' })],
  ['it can’t be reached', () => throwError(() => new Error('gone'))],
  ['it answers in prose', () => of(saying('Sorry, I can’t.'))],
])('when %s the user learns it, and may try again', async (name, give) => {
  // The three cases fail in different ways: an error as a value, an error of the stream, and text
  // without a brief. All must end in the same state.
  answer = give();
  const { result } = await renderHook(() => useMeetingPrep(event(name)));
  result.current.fetchPrep(event(name));
  await expect.poll(() => result.current.status).toBe('error');
  expect(result.current.errorMessage).toMatch(/Try again/);
  answer = of(saying('{"background": "Here"}'));
  result.current.fetchPrep(event(name));
  await expect.poll(() => result.current.status).toBe('done');
});

test('whoever prepares another event leaves the first as it was', async () => {
  const answers = new Subject();
  answer = answers;
  const first = await renderHook(() => useMeetingPrep(event('first')));
  first.result.current.fetchPrep(event('first'));
  await expect.poll(() => ask.mock.calls.length).toBe(1);
  // Progress without any text yet is enough to move the state to 'streaming'.
  answers.next(saying('', 'Reading'));
  await expect
    .poll(() => first.result.current)
    .toMatchObject({
      status: 'streaming',
      progressMessage: 'Reading',
    });
  // The hook still shows 'first' while another event is asked for through it; the first must go
  // back to 'idle' and not stay stuck at 'streaming'.
  first.result.current.fetchPrep(event('second'));
  await expect.poll(() => first.result.current.status).toBe('idle');
});
