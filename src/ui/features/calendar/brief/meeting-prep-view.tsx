/*
 * Starts the preparation of an event's brief where one is needed, and shows the brief, the
 * progress or the failure. An effect compares the request that the event and the wishes call for
 * with the one it handled last, and leaves the decision to `shouldStartPanelPrep`. What
 * `useMeetingPrep` returns then drives the rendering: a brief goes to `renderBrief`, and anything
 * else is drawn in the frame here. After a failure there are two ways on, the button and a single
 * automatic attempt when the cloud is back.
 */
import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { type CalendarEvent, getCalendarEventKey } from '#meeting-model/calendar-event.ts';
import { eventTitle } from '#meeting-model/event-title.ts';
import type { MeetingBrief } from '#meeting-model/meeting-brief.ts';
import { meetingBriefRequestKey } from '#meeting-model/meeting-brief-input.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Sparkles, Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import type { MeetingPrepStatus } from '../prep/meeting-prep-states.ts';
import { shouldStartPanelPrep } from '../prep/should-start-panel-prep.ts';
import { useMeetingPrep } from '../prep/use-meeting-prep.ts';
import * as styles from './meeting-brief.css.ts';
import { MeetingBriefFrame } from './meeting-brief-frame.tsx';

export interface ShownBrief {
  briefData: MeetingBrief;
  cacheKey: string;
  status: MeetingPrepStatus;
  title: ReactNode;
}

export interface MeetingPrepViewProps {
  event: CalendarEvent;
  /** What the user wants otherwise in their briefs. Empty when that is nothing. */
  customPrompt: string;
  /** False while `customPrompt` isn't known yet. */
  isMeetingPrepReady: boolean;
  /** Stands in the header when there is no brief because of a failure. */
  failureAction?: ReactNode;
  /** Stands below while there is no brief. */
  footer?: ReactNode;
  /**
   * Called in place of the frame as soon as there is brief data, so `failureAction` and `footer`
   * don't appear then.
   */
  renderBrief: (brief: ShownBrief) => ReactNode;
}

/** Sees to it that there is a brief of the event, and says how far it is. */
export function MeetingPrepView({
  event,
  customPrompt,
  isMeetingPrepReady: isReady,
  failureAction,
  footer,
  renderBrief,
}: MeetingPrepViewProps) {
  const { t } = useTranslation();
  const cacheKey = getCalendarEventKey(event);
  // No event is handed over until the wishes are known, because the prompt given beside it could
  // still be wrong.
  const prep = useMeetingPrep(isReady ? event : undefined, customPrompt);
  const { status, briefData, progressMessage, fetchPrep, request } = prep;
  // The request key that the effect dealt with last, whether or not it led to a start.
  const handled = useRef<string>(undefined);

  useEffect(() => {
    // The key below includes the wishes. Going on too early would mark a request as handled that
    // lacks them.
    if (!isReady) return;
    const expectedRequest = meetingBriefRequestKey(event, customPrompt);
    if (handled.current === expectedRequest) return;
    // Set before the decision, because the effect runs again whenever `status` changes. When a
    // preparation ends in "error" the key is still the same, so the effect returns and doesn't
    // start a loop of attempts.
    handled.current = expectedRequest;
    if (shouldStartPanelPrep({ status, request, expectedRequest })) fetchPrep(event);
  }, [isReady, customPrompt, event, status, request, fetchPrep]);

  const hasFailed = status === 'error';
  // Once: of some wishes no brief ever comes, and each attempt is a whole answer of the assistant.
  const [triedAgain, setTriedAgain] = useState<string>();
  const tryAgain = useCallback(() => {
    // Holds the event's key rather than a flag, so a view that moves on to another event has an
    // automatic attempt for that one too. The button calls `fetchPrep` directly and doesn't use it
    // up.
    setTriedAgain(cacheKey);
    fetchPrep(event);
  }, [cacheKey, event, fetchPrep]);
  // Gets a callback only while a failure stands and the event has had no automatic attempt. If
  // that attempt fails as well, the keys match and only the button is left.
  useWhenCloudIsBack(hasFailed && triedAgain !== cacheKey ? tryAgain : undefined);

  // The same when it was there already.
  useAnnounced(status === 'done' ? t('calendar_prep_for_meeting_done') : undefined);

  const title = (
    <h2 className={styles.title}>{t('meeting_prep_header', { title: eventTitle(event) })}</h2>
  );
  // The data decides, not the status: a brief that is at hand is shown even while `status` is
  // "error", and `status` is passed along for `renderBrief` to deal with.
  if (isReady && briefData) return renderBrief({ briefData, cacheKey, status, title });
  return (
    <MeetingBriefFrame title={title} action={hasFailed && failureAction} footer={footer}>
      {hasFailed ? (
        <div role="alert" className={styles.failure}>
          <UIIcon src={Warning} size="small" className={styles.failureSign} />
          {t('calendar_prep_error')}
          <Button variant="outline" size="small" onClick={() => fetchPrep(event)}>
            {t('try_again')}
          </Button>
        </div>
      ) : (
        <Thinking progressMessage={progressMessage} />
      )}
    </MeetingBriefFrame>
  );
}

/**
 * In each row of numbers below, the first is the width of a heading and the others are the widths
 * of its lines: 88 is followed by four lines, 124 by two. The widths also serve as React keys, so
 * headings must differ from each other, and so must the lines within one row.
 */
function Thinking({ progressMessage }: { progressMessage: string | undefined }) {
  const { t } = useTranslation();
  return (
    <>
      <div role="status" aria-live="polite" aria-atomic className={styles.thinking}>
        <UIIcon src={Sparkles} size="small" className={styles.thinkingSign} />
        <ShimmerText size="medium">{t('compose_message_waiting_for_response')}</ShimmerText>
        {progressMessage && <span className={styles.progress}>{progressMessage}</span>}
      </div>
      {/* As long as the sections that will come. */}
      {[
        [88, 320, 308, 316, 180],
        [124, 236, 276],
        [132, 250, 286, 200],
      ].map(([name = 0, ...lines]) => (
        <div key={name} aria-hidden className={styles.sectionToCome}>
          <Skeleton.Box width={name} height={12} />
          {lines.map((width) => (
            <Skeleton.Box key={width} width={width} height={10} />
          ))}
        </div>
      ))}
    </>
  );
}
