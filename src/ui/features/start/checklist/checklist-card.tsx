/*
 * Draws the checklist with its progress and one row for each step. The id of the open step is the
 * card's only state; the rows get it as isExpanded and call toggle, which changes it and reports
 * the event. Completion is read from the steps at each render, so the progress follows them
 * without state of its own.
 */
import { ListChecks } from 'lucide-react';
import { useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { CircleCheck } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './checklist.css.ts';
import { stepCollapseEvent, stepExpandEvent, stepNames } from './checklist-events.ts';
import { ChecklistStepRow } from './checklist-step-row.tsx';
import type { ChecklistStep } from './checklist-steps.ts';

/**
 * Made once at module level, so that the component keeps its identity between renders.
 */
const Checklist = createGlyph(ListChecks);

/** The steps, of which one at a time is open. */
export function ChecklistCard({ steps }: { steps: readonly ChecklistStep[] }) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  // Opens the first step still to do: with steps done, open, open it is the second. If all are
  // done it is the first, and with no steps nothing is open. This is worked out at mount only, so
  // completing a step later does not move the open row.
  const [expanded, setExpanded] = useState(
    () => (steps.find(({ action }) => !action.isCompleted) ?? steps[0])?.id,
  );
  // Opening a row closes the one before, as there is a single id, but an event is sent just for
  // the row that was clicked. Clicking the open row leaves none open.
  const toggle = ({ id, action: { isCompleted } }: ChecklistStep) => {
    const isOpen = id === expanded;
    setExpanded(isOpen ? undefined : id);
    // Chosen by the state before the click: a row that was open is now collapsing.
    const event = isOpen ? stepCollapseEvent : stepExpandEvent;
    reportQepEvent(event({ isCompleted, veskNuxChecklistItem: stepNames[id] }));
  };
  const completed = steps.filter(({ action }) => action.isCompleted).length;
  return (
    <div className={styles.card}>
      <header className={styles.header}>
        <UIIcon src={Checklist} width={18} height={18} />
        <h2 className={styles.title}>{t('onboarding_checklist_nux_v2_title')}</h2>
        <span className={styles.progress}>
          <UIIcon src={CircleCheck} width={14} height={14} />
          {t('onboarding_checklist_nux_v2_progress', { completed, total: steps.length })}
        </span>
      </header>
      <ul className={styles.steps}>
        {steps.map((step) => (
          <ChecklistStepRow
            key={step.id}
            step={step}
            isExpanded={step.id === expanded}
            onToggle={() => toggle(step)}
          />
        ))}
      </ul>
    </div>
  );
}
