/*
 * Carries out what a user can choose for a meeting in the tray menu: opening its link, or opening
 * a chat that starts with a question about it. The menu gets nothing back from either, so failures
 * that come later are reported here. What was clicked is told to a page before the work begins.
 */
import type { HostShell } from '#host/host.ts';
import { t } from '#i18n/i18n.ts';
import { buildMeetingQuestion } from '#meeting-model/meeting-question.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { safeOpenURL } from '#services/platform-actions/safe-open-url.ts';
import { reportPageEvent } from '../report-page-event.ts';
import { trayActionEvent } from '../tray/tray-events.ts';
import type { Meeting } from './meeting.ts';
import type { MeetingActions } from './meeting-menu.ts';

export function createMeetingActions(shell: Pick<HostShell, 'openExternal'>): MeetingActions {
  return {
    join({ uuid, meetingUrl, calendarUrl }) {
      // An empty meetingUrl counts as none, so the calendar's link is taken. With neither, nothing
      // is opened or reported.
      const url = meetingUrl || calendarUrl;
      if (!url) return;
      const properties = { meetingId: uuid };
      reportPageEvent({ class: 'vesk', action: 'join', object: 'meeting', properties });
      safeOpenURL(shell, url).catch((error: unknown) =>
        reportNonFatalError(ensureErrorObject(error), 'Failed to open meeting URL'),
      );
    },
    prepare(meeting) {
      reportPageEvent(trayActionEvent('meeting_tray_prep_with_vesk'));
      // Catches only what building the question throws; openMeetingPrep handles its own failed
      // calls, which come after this block has ended.
      try {
        void openMeetingPrep(meeting, buildMeetingQuestion(meeting));
      } catch (error) {
        reportNonFatalError(ensureErrorObject(error), 'Failed to open meeting prep');
      }
    },
  };
}

/** Opens a chat that begins with the message, or the one that was held for this meeting before. */
async function openMeetingPrep({ uuid }: Meeting, message: string): Promise<void> {
  const ctaSource = 'meeting_prep_from_tray';
  const state = {
    ctaSource,
    conversationType: 'Ask',
    message,
    meetingEventUuid: uuid,
    reset: true,
  };
  try {
    // The route is pushed only once the window has been shown; if showing fails, it is left out.
    await getp('pelloc-window').show('pelloc-persistent', 'deep_link');
    await getp('route-navigation').pushRoute({ pathname: '/chat', state }, false);
  } catch (error) {
    reportNonFatalError(ensureErrorObject(error), t('meeting_prep_open_failed'));
  }
}
