/*
 * Turns calendar records into a title and menu entries. Cached records and live updates both pass
 * through #replaceEvents, which keeps the converted events and hands them to #show. A timer calls
 * #show with the same events again, since the texts also depend on the time. The current
 * subscription marks one run: start and stop may alternate, and what belongs to an earlier run is
 * dropped.
 */
import { interval, Subscription } from 'rxjs';
import type { MenuItem } from '#host/host.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { followStream } from '#runtime/follow-stream.ts';
import type { Meeting, MeetingCalendar } from './meeting.ts';
import { buildMenuItems, type MeetingActions } from './meeting-menu.ts';
import { describeMeetings } from './meeting-title.ts';

export interface MeetingStatusCallbacks {
  onTitleChange: (title: string) => void;
  onMenuItemsChange: (items: readonly MenuItem[]) => void;
}

/** Keeps a title and menu entries in step with the calendar and the clock, while it runs. */
export class MeetingStatusBar<CalendarRecord> {
  readonly #calendar: MeetingCalendar<CalendarRecord>;
  readonly #actions: MeetingActions;
  readonly #callbacks: MeetingStatusCallbacks;
  #events: readonly Meeting[] = [];
  #subscription: Subscription | undefined;
  /** A fault that lasts is reported once. */
  #refreshErrorReported = false;
  /** Texts of the title and of all entries, as they were told last. */
  #shown: { title: string; texts: string } | undefined;

  constructor(
    calendar: MeetingCalendar<CalendarRecord>,
    actions: MeetingActions,
    callbacks: MeetingStatusCallbacks,
  ) {
    this.#calendar = calendar;
    this.#actions = actions;
    this.#callbacks = callbacks;
  }

  start(): void {
    if (this.#subscription) return;
    const subscription = new Subscription();
    // Set before the cache is read, because the read compares against it. One that ends after a
    // stop and a new start finds another subscription and shows nothing.
    this.#subscription = subscription;
    // The owner may have emptied the tray since the last run, so even an unchanged title has to be
    // told again.
    this.#shown = undefined;
    let hasNews = false;
    const showCachedEvents = async () => {
      const cached = await this.#calendar.getCachedCalendarEvents();
      // Newer ones may have come first.
      if (cached && !hasNews && this.#subscription === subscription) this.#replaceEvents(cached);
    };
    showCachedEvents().catch(reportAs('Failed to load cached calendar events'));
    subscription.add(
      followStream(() => this.#calendar.calendarEventsUpdates()).subscribe({
        next: (records) => {
          this.#attempt('Failed to process calendar events update', () => {
            this.#replaceEvents(records);
            // Comes after the replacement: an update that throws does not keep the cached events
            // from being shown.
            hasNews = true;
          });
        },
        error: reportAs('Calendar events subscription error'),
      }),
    );
    subscription.add(
      interval(buildSettings.meetingStatusIntervalMs).subscribe(() =>
        this.#attempt('Failed during periodic status bar refresh', () => this.#show(this.#events)),
      ),
    );
  }

  stop(): void {
    this.#subscription?.unsubscribe();
    this.#subscription = undefined;
  }

  #replaceEvents(records: readonly CalendarRecord[] | undefined): void {
    // Converted before anything is stored, so if this throws, the timer goes on with the last good
    // events.
    const events = this.#calendar.toTrayCalendarEvents(records) ?? [];
    this.#events = events;
    // The entries act on the events that they were made from.
    if (this.#shown) this.#shown.texts = '';
    this.#show(events);
  }

  /** Tells only changes: new entries would close the menu in which the user is choosing. */
  #show(events: readonly Meeting[]): void {
    const now = Date.now();
    const title = describeMeetings(events, now);
    const items = buildMenuItems(events, now, this.#actions);
    // Functions are left out of JSON, so only texts and structure are compared, not click
    // handlers. No entries give "[]", which still differs from the '' set for new events.
    const texts = JSON.stringify(items);
    const { onTitleChange, onMenuItemsChange } = this.#callbacks;
    if (title !== this.#shown?.title) onTitleChange(title);
    if (texts !== this.#shown?.texts) onMenuItemsChange(items);
    // Remembered only after both callbacks have returned; if one throws, the next call tells the
    // change again.
    this.#shown = { title, texts };
  }

  #attempt(message: string, action: () => void): void {
    try {
      action();
      // Updates and timer share this flag, so a refresh that works between two failing updates
      // lets the second be reported too.
      this.#refreshErrorReported = false;
    } catch (error) {
      if (!this.#refreshErrorReported) reportAs(message)(error);
      this.#refreshErrorReported = true;
    }
  }
}

function reportAs(message: string) {
  return (error: unknown) => reportLogOnlyError(ensureErrorObject(error), message);
}
