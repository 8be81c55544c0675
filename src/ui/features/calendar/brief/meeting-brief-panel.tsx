import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { type CalendarEvent, getCalendarEventKey } from '#meeting-model/calendar-event.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Sliders } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { calendarEventsAtom } from '../events/calendar-events.ts';
import { usePrepReadiness } from '../prep/use-prep-readiness.ts';
import { MeetingBriefFrame } from './meeting-brief-frame.tsx';
import { MeetingBriefView } from './meeting-brief-view.tsx';
import { MeetingPrepTuningPanel } from './meeting-prep-tuning-panel.tsx';
import { MeetingPrepView } from './meeting-prep-view.tsx';

/** For the side panel: the brief of a meeting, and what the user wants otherwise in all of them. */
export function MeetingBriefPanel({ event: openedEvent }: { event: CalendarEvent }) {
  const event = useLatestEvent(openedEvent);
  const { t } = useTranslation();
  const { isTuningOn, isReady, customPrompt } = usePrepReadiness();
  /** The event that the editor was opened beside: it closes with it. */
  const [tunedKey, setTunedKey] = useState<string>();
  const isTuning = isTuningOn && tunedKey === getCalendarEventKey(event);
  return (
    <MeetingPrepView
      customPrompt={customPrompt}
      event={event}
      isMeetingPrepReady={isReady}
      renderBrief={({ briefData, cacheKey, status, title }) => (
        <MeetingBriefFrame
          title={title}
          footer={isTuning && <MeetingPrepTuningPanel onClose={() => setTunedKey(undefined)} />}
        >
          <MeetingBriefView
            key={cacheKey}
            brief={briefData}
            backgroundHeaderAction={
              isTuningOn &&
              status === 'done' && (
                <Tooltip title={t('meeting_prep_tuning_title')}>
                  <IconButton
                    variant="transparent"
                    size="small"
                    aria-label={t('meeting_prep_tuning_title')}
                    aria-expanded={isTuning}
                    onClick={() => setTunedKey(isTuning ? undefined : cacheKey)}
                  >
                    <UIIcon src={Sliders} size="small" />
                  </IconButton>
                </Tooltip>
              )
            }
          />
        </MeetingBriefFrame>
      )}
    />
  );
}

/** The panel stays open while others change the meeting. */
function useLatestEvent(event: CalendarEvent): CalendarEvent {
  const key = getCalendarEventKey(event);
  const known = useAtomValue(calendarEventsAtom)?.find((one) => getCalendarEventKey(one) === key);
  const isNewer = (known?.providerUpdatedAtMs ?? 0) >= (event.providerUpdatedAtMs ?? 0);
  return known && isNewer ? known : event;
}
