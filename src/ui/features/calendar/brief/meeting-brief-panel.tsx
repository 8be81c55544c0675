import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { type CalendarEvent, getCalendarEventKey } from '#meeting-model/calendar-event.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Sliders } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { toDateKey } from '../days/dates.ts';
import { useDayEvents } from '../days/use-day-events.ts';
import { calendarEventsAtom } from '../events/calendar-events.ts';
import { usePrepReadiness } from '../prep/use-prep-readiness.ts';
import { MeetingBriefFrame } from './meeting-brief-frame.tsx';
import { MeetingBriefView } from './meeting-brief-view.tsx';
import { MeetingPrepTuningPanel } from './meeting-prep-tuning-panel.tsx';
import { MeetingPrepView } from './meeting-prep-view.tsx';

/** For the side panel: the brief of a meeting, and what the user wants otherwise in all of them. */
export function MeetingBriefPanel({ event: openedEvent }: { event: CalendarEvent }) {
  const event = useLatestEvent(openedEvent);
  const eventKey = getCalendarEventKey(event);
  const { t } = useTranslation();
  const { isTuningOn, isReady, customPrompt } = usePrepReadiness();
  /** The event that the editor was opened beside: it closes with it. */
  const [tunedKey, setTunedKey] = useState<string>();
  const isTuning = isTuningOn && tunedKey === eventKey;
  const editor = isTuning && <MeetingPrepTuningPanel onClose={() => setTunedKey(undefined)} />;
  const tuneButton = isTuningOn && (
    <Tooltip title={t('meeting_prep_tuning_title')}>
      <IconButton
        variant="transparent"
        size="small"
        aria-label={t('meeting_prep_tuning_title')}
        aria-expanded={isTuning}
        onClick={() => setTunedKey(isTuning ? undefined : eventKey)}
      >
        <UIIcon src={Sliders} size="small" />
      </IconButton>
    </Tooltip>
  );
  return (
    <MeetingPrepView
      customPrompt={customPrompt}
      event={event}
      isMeetingPrepReady={isReady}
      // The wish itself may be why there is no brief.
      failureAction={customPrompt && tuneButton}
      footer={editor}
      renderBrief={({ briefData, cacheKey, status, title }) => {
        const action = status === 'done' && tuneButton;
        // The user may have wished for briefs without a background, and changes their mind.
        const hasBackground = Boolean(briefData.backgroundFull || briefData.background);
        return (
          <MeetingBriefFrame title={title} action={!hasBackground && action} footer={editor}>
            <MeetingBriefView key={cacheKey} brief={briefData} backgroundHeaderAction={action} />
          </MeetingBriefFrame>
        );
      }}
    />
  );
}

/**
 * The event as it was last known: the panel stays open while others change the meeting. One that was called
 * off, or put off until another day, is no longer among the next events, and doesn't go back to what it was.
 */
function useLatestEvent(opened: CalendarEvent): CalendarEvent {
  const [kept, keep] = useState({ opened, latest: opened });
  const last = kept.opened === opened ? kept.latest : opened;
  const key = getCalendarEventKey(opened);
  const nextEvents = useAtomValue(calendarEventsAtom);
  // Many prepare for the next day, whose meetings nobody else follows.
  const day = useDayEvents(toDateKey(new Date(last.startTime)), undefined, undefined).events;
  const isSame = (one: CalendarEvent) => getCalendarEventKey(one) === key;
  const known = nextEvents?.find(isSame) ?? (day && Object.values(day).flat().find(isSame));
  const isNewer = (known?.providerUpdatedAtMs ?? 0) >= (last.providerUpdatedAtMs ?? 0);
  const latest = known && isNewer ? known : last;
  if (kept.opened !== opened || kept.latest !== latest) keep({ opened, latest });
  return latest;
}
