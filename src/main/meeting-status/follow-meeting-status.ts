/*
 * Joins a feature flag and a user setting into one switch for the meeting part of a tray. The
 * returned function takes the tray, begins to follow both values at once and hands back what ends
 * that. While both are on, the status bar sends its title and entries into the tray through two
 * callbacks.
 */
import { combineLatest } from 'rxjs';
import type { Host } from '#host/host.ts';
import { get } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { followStream } from '#runtime/follow-stream.ts';
import type { WindowChromeOptions } from '../windows/window-chrome.ts';
import type { MeetingCalendar } from './meeting.ts';
import { createMeetingActions } from './meeting-actions.ts';
import { MeetingStatusBar } from './meeting-status-bar.ts';

/** Shows the user's meetings in the tray for as long as flag and setting are on. */
export function followMeetingStatus<CalendarRecord>(
  host: Pick<Host, 'shell'>,
  calendar: MeetingCalendar<CalendarRecord>,
): NonNullable<WindowChromeOptions['startMeetingStatusBar']> {
  return (tray) => {
    const actions = createMeetingActions(host.shell);
    const statusBar = new MeetingStatusBar(calendar, actions, {
      onTitleChange: (title) => tray.setTitle(title),
      onMenuItemsChange: (items) => tray.setMeetingMenuItems(items),
    });
    // Nothing is emitted until both streams have given a value, so the tray stays untouched until
    // then.
    const subscription = combineLatest([
      followStream(() =>
        get('experimentation').listenForFeatureValue('vesk_2026_03_10_meeting_status_bar'),
      ),
      followStream(() => get('settings').listen(['meetingStatusBar'])),
    ]).subscribe({
      next([value, { meetingStatusBar }]) {
        if (isFeatureOn(value) && meetingStatusBar) {
          // Runs again for each new pair of values; a bar that already runs ignores it.
          statusBar.start();
          return;
        }
        // Stopping tells the callbacks nothing, so the tray is emptied here, after the last
        // refresh can have filled it.
        statusBar.stop();
        tray.setTitle('');
        tray.setMeetingMenuItems([]);
      },
      error: (error: unknown) =>
        reportLogOnlyError(
          ensureErrorObject(error),
          'Meeting status bar settings subscription failed',
        ),
    });
    return () => {
      subscription.unsubscribe();
      statusBar.stop();
    };
  };
}
