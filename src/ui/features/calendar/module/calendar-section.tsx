/*
 * Renders a titled list of events that the user can fold, and reports each toggle to analytics.
 * The open state lives in a hook of its own, which starts from the caller's default and lets the
 * user's choice override it. The list is mounted only while the section is open.
 */
import { type ReactNode, useId, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronDown, ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { sectionToggleEvent } from '../calendar-analytics.ts';
import * as styles from './calendar-module.css.ts';

export type CalendarSectionId =
  'all-day-events' | 'proximate-events' | 'upcoming-events' | 'past-events';

export interface CalendarSectionProps {
  id: CalendarSectionId;
  title: string;
  /** What the header does while the section is closed, and while it is open. */
  showTip: string;
  hideTip: string;
  isInitiallyOpen?: boolean;
  /** The rows. Without any there is no section. */
  children: readonly ReactNode[];
}

/** Events below a header that folds them. Give it a key of the day, so that each day begins anew. */
export function CalendarSection({
  id,
  title,
  showTip,
  hideTip,
  isInitiallyOpen = false,
  children,
}: CalendarSectionProps) {
  const { showSection, toggleSectionEvents } = useCalendarSectionToggle(isInitiallyOpen, id);
  // Links the button to its list for screen readers. The button names this id only while open, as
  // the list isn't in the page otherwise.
  const rowsId = useId();
  // Must stay below the hooks: React needs the same hooks on each render, even when the rows come
  // and go. The length counts entries, so a list holding just null still gets a header.
  if (children.length === 0) return null;
  return (
    <div>
      <Tooltip title={showSection ? hideTip : showTip} ariaDescription="">
        <StylelessButton
          className={styles.sectionHeader}
          aria-expanded={showSection}
          aria-controls={showSection ? rowsId : undefined}
          onClick={toggleSectionEvents}
        >
          {title}
          <UIIcon src={showSection ? ChevronDown : ChevronRight} size="small" />
        </StylelessButton>
      </Tooltip>
      {showSection && (
        <ul id={rowsId} aria-label={title} className={styles.rows}>
          {children}
        </ul>
      )}
    </div>
  );
}

export function useCalendarSectionToggle(isInitiallyOpen: boolean, id: CalendarSectionId) {
  const { reportQepEvent } = useAnalytics();
  // Undefined until the first click. Till then a change of isInitiallyOpen still takes effect;
  // afterwards the user's choice wins, even a choice of false over an initial true.
  const [chosen, setChosen] = useState<boolean>();
  const showSection = chosen ?? isInitiallyOpen;
  return {
    showSection,
    toggleSectionEvents: () => {
      // Both calls get the state after the click: on a closed section showSection is false, so
      // true is stored and true is reported.
      setChosen(!showSection);
      reportQepEvent(sectionToggleEvent(!showSection, id === 'all-day-events'));
    },
  };
}
