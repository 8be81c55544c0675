import { BehaviorSubject, Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { HostShell, MenuItem } from '#host/host.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { startTestProcess, type TestProcess } from '#runtime/test-process.ts';
import type { FeatureValue } from '#services/experimentation/contract.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { followMeetingStatus } from './follow-meeting-status.ts';
import type { Meeting } from './meeting.ts';

vi.mock('#runtime/errors/report.ts', async (importOriginal) => ({
  ...(await importOriginal<typeof import('#runtime/errors/report.ts')>()),
  reportLogOnlyError: vi.fn(),
}));

const patience = { timeout: 20_000 };
const hourMs = 60 * 60_000;
const flag$ = new BehaviorSubject<FeatureValue>('ON');
const settings$ = new BehaviorSubject({ meetingStatusBar: 1 });
const shown: { title?: string; items: readonly MenuItem[] } = { items: [] };
const setTitle = vi.fn((title: string) => {
  shown.title = title;
});
const tray = {
  setTitle,
  setMeetingMenuItems(items: readonly MenuItem[]) {
    shown.items = items;
  },
};
const openExternal = vi.fn<HostShell['openExternal']>(async () => {});
let updates$: Subject<readonly Meeting[] | undefined>;
let cached: Promise<readonly Meeting[] | undefined>;
let main: TestProcess;
let stop: (() => void) | undefined;

beforeEach(() => {
  vi.clearAllMocks();
  for (const name of ['UI_AUTOMATION_MODE', 'PLAYWRIGHT_TEST_MODE']) vi.stubEnv(name, '');
  updates$ = new Subject();
  cached = Promise.resolve(undefined);
  flag$.next('ON');
  settings$.next({ meetingStatusBar: 1 });
  main = startTestProcess();
  main.provide('experimentation', { listenForFeatureValue: () => flag$ });
  main.provide('settings', { listen: (() => settings$) as never });
});

afterEach(() => {
  stop?.();
  main.stop();
  Object.assign(buildSettings, { meetingStatusIntervalMs: 15_000 });
});

test('shows what was known, then each change, until the user turns it off', async () => {
  cached = Promise.resolve([meeting('Known')]);
  await start();
  await vi.waitFor(() => expect(shown.title).toContain('Known'), patience);
  updates$.next([meeting('New')]);
  expect(shown.title).toContain('New');
  expect(JSON.stringify(shown.items)).toContain('New');

  settings$.next({ meetingStatusBar: 0 });
  await vi.waitFor(() => expect(shown).toEqual({ title: '', items: [] }), patience);
  expect(updates$.observed).toBe(false);
  settings$.next({ meetingStatusBar: 1 });
  await vi.waitFor(() => expect(shown.title).toContain('Known'), patience);
  flag$.next('OFF');
  await vi.waitFor(() => expect(shown).toEqual({ title: '', items: [] }), patience);
});

test('news is not replaced by what was known before', async () => {
  const { promise, resolve } = Promise.withResolvers<readonly Meeting[]>();
  cached = promise;
  await start();
  updates$.next([meeting('New')]);
  resolve([meeting('Known')]);
  await promise;
  await Promise.resolve();
  expect(shown.title).toContain('New');
});

test('a fault that lasts is reported once, until something works again', async () => {
  await start();
  const broken = [meeting('')];
  updates$.next([meeting('Good')]);
  for (let count = 0; count < 2; count += 1) updates$.next(broken);
  expect(reportLogOnlyError).toHaveBeenCalledTimes(1);
  expect(shown.title).toContain('Good');
  updates$.next([meeting('Better')]);
  updates$.next(broken);
  expect(reportLogOnlyError).toHaveBeenCalledTimes(2);
});

test('follows the clock, and leaves an open menu alone', async () => {
  Object.assign(buildSettings, { meetingStatusIntervalMs: 5 });
  await start();
  const noon = new Date(2026, 2, 10, 12).getTime();
  const clock = vi.spyOn(Date, 'now').mockReturnValue(noon - 1000);
  updates$.next([meeting('Soon', { startTime: noon, endTime: noon + hourMs })]);
  const { items } = shown;
  expect(shown.title).toBe('Soon in 0 min');
  clock.mockReturnValue(noon + 1000);
  await vi.waitFor(() => expect(shown.title).toBe('Soon · 60 min left'), patience);
  expect(shown.items).toBe(items);

  updates$.next([
    meeting('Workshop', { startTime: noon + 2000, endTime: noon + 8 * hourMs }),
    meeting('Review', { startTime: noon + 3000 + hourMs, endTime: noon + 2 * hourMs }),
  ]);
  expect(shown.title).toBe('Workshop in 0 min');
  clock.mockReturnValue(noon + 3000);
  await vi.waitFor(() => expect(shown.title).toBe('Review in 1 hr'), patience);
  clock.mockRestore();
});

test('joining opens the meeting and tells a page, whichever is there', async () => {
  await start();
  updates$.next([
    meeting('A', { meetingUrl: 'https://meet.example/a', calendarUrl: 'https://calendar.example' }),
    meeting('B', { calendarUrl: 'https://calendar.example/b' }),
    meeting('C'),
  ]);
  const events: QepEvent[] = [];
  const openPage = () => {
    const page = startTestProcess();
    page.provide('pelloc-background-logging', {
      reportQepEvent: async (event) => void events.push(event),
    });
    return page;
  };
  const joined = () => events.map(({ properties }) => properties?.meetingId);

  const first = openPage();
  click('A', 'Join');
  await vi.waitFor(() => expect(joined()).toEqual(['A']), patience);
  first.stop();
  using _reloaded = openPage();
  click('C', 'Join');
  click('B', 'Join');
  await vi.waitFor(() => expect(joined()).toEqual(['A', 'B']), patience);
  expect(openExternal.mock.calls).toEqual([
    ['https://meet.example/a'],
    ['https://calendar.example/b'],
  ]);
});

test('preparing opens a chat in the main window', async () => {
  const calls: unknown[] = [];
  main.provide('pelloc-background-logging', { reportQepEvent: async () => {} });
  main.provide('pelloc-window', { show: async (...call) => void calls.push(call) });
  main.provide('route-navigation', { pushRoute: (...call) => void calls.push(call) });
  await start();
  const attendees = [
    { display_name: ' Zoe', email: 'zoe@havlund.example' },
    { email: 'kim@havlund.example' },
  ];
  updates$.next([meeting('A', { attendees })]);
  click('A', 'Prep with Vesk');
  await vi.waitFor(() => expect(calls).toHaveLength(2), patience);
  expect(calls).toEqual([
    ['pelloc-persistent', 'deep_link'],
    [
      {
        pathname: '/chat',
        state: {
          ctaSource: 'meeting_prep_from_tray',
          conversationType: 'Ask',
          message: expect.stringMatching(
            /Title: "A"[\s\S]+:\n- Zoe <zoe@havlund\.example>\n- kim@/,
          ),
          meetingEventUuid: 'A',
          reset: true,
        },
      },
      false,
    ],
  ]);
});

function meeting(title: string, more: Partial<Meeting> = {}): Meeting {
  const now = Date.now();
  return { uuid: title, title, startTime: now - 1, endTime: now + hourMs, allDay: false, ...more };
}

async function start() {
  const calendar = {
    getCachedCalendarEvents: () => cached,
    calendarEventsUpdates: () => updates$,
    toTrayCalendarEvents(records: readonly Meeting[] | undefined) {
      if (records?.some(({ title }) => !title)) throw new Error('Broken');
      return records;
    },
  };
  const shell = { openExternal } as unknown as HostShell;
  stop = followMeetingStatus({ shell }, calendar)(tray);
  await vi.waitFor(() => expect(updates$.observed).toBe(true), patience);
}

function click(title: string, label: string): void {
  const entry = shown.items[0]?.submenu?.find((item) => item.label?.endsWith(` - ${title}`));
  const item = entry?.submenu?.find((item) => item.label === label);
  expect(item).toBeDefined();
  item?.click?.();
}
