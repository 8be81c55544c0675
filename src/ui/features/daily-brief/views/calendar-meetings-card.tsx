/*
 * Splits the meetings of a card into the next one and the others. Collapsed, the card shows the
 * next one alone; expanded, it adds the others below. The rows share one opener made for the card,
 * and the button at the foot switches between the two states.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import type { DailyBriefMeeting } from '../cards/brief-card.ts';
import { reasoningAction } from './card-reasoning.tsx';
import { BriefCardShell } from './card-shell.tsx';
import { type CardViewProps, useOpenBriefLink } from './card-view.ts';
import { MeetingRow } from './meeting-row.tsx';
import { SeeAllButton, useExpansion } from './see-all.tsx';
import * as styles from './views.css.ts';

/** The next meeting, and the others of the day. */
export function CalendarMeetingsCard(props: CardViewProps) {
  const { t } = useTranslation();
  const { summary, source, meetings = [], reasoning } = props.card;
  const open = useOpenBriefLink(props.card);
  const { isExpanded, toggle } = useExpansion(props);
  // The first that hasn't ended, in the order given: of ended, soon and future it is the second.
  // Nothing is sorted here, so the meetings must come in order of time.
  const next = meetings.find(({ status }) => status !== 'ended');
  // Compares the objects themselves, not their ids. When all have ended, `next` is undefined and
  // every meeting is among the others.
  const others = meetings.filter((meeting) => meeting !== next);
  // Collapsed and without a next meeting, the list is left out rather than drawn empty. The button
  // appears when there are others, but counts all: with three meetings, one of them next, two are
  // hidden and it is given 3. A single meeting that is next needs no button.
  return (
    <BriefCardShell
      icon={<ConnectorIcon connectorName={source?.iconKey ?? 'googleCalendar'} size={20} />}
      label={t('daily_summary_calendar_source_label')}
      title={summary ?? t('daily_summary_calendar_summary_none')}
      cardActions={reasoningAction(reasoning)}
    >
      {(next || isExpanded) && (
        <ul className={styles.rows} data-is-expanded={isExpanded}>
          {next && (
            <MeetingRow meeting={next} label={t('daily_summary_calendar_up_next')} onOpen={open} />
          )}
          {isExpanded &&
            others.map((meeting) => (
              <MeetingRow
                key={meeting.id}
                meeting={meeting}
                label={isLater(meeting) ? t('daily_summary_calendar_later_today') : undefined}
                onOpen={open}
              />
            ))}
        </ul>
      )}
      {others.length > 0 && (
        <SeeAllButton count={meetings.length} isExpanded={isExpanded} onToggle={toggle} />
      )}
    </BriefCardShell>
  );
}

/** Also false for what runs beside the next one, or all day. */
const isLater = ({ status }: DailyBriefMeeting) => status === 'soon' || status === 'future';
