/*
 * Renders one step as a list item: a button with the state and title, and below it a panel that
 * opens and closes. The row keeps no open state of its own; it is given isExpanded and passes
 * clicks to onToggle, so the parent decides which steps are open. Texts and picture are looked up
 * by the step's id, while completion comes from its action. On mounting, the row reports that the
 * step was seen.
 */
import { useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Check, ChevronDown, ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { OnboardingChecklistAsset } from '#ui/features/chips/entry.ts';
import * as styles from './checklist.css.ts';
import { ChecklistCtaButton } from './checklist-cta-button.tsx';
import { stepNames, stepShownEvent } from './checklist-events.ts';
import { type ChecklistStep, stepLooks } from './checklist-steps.ts';

export interface ChecklistStepRowProps {
  step: ChecklistStep;
  isExpanded: boolean;
  onToggle: () => void;
}

/** One step: what it is called and whether it is done; below that, how to do it. */
export function ChecklistStepRow({ step, isExpanded, onToggle }: ChecklistStepRowProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { id, action } = step;
  const { isCompleted } = action;
  // The table has an entry for each possible id, so this needs no fallback.
  const { titleKey, descriptionKey, illustration } = stepLooks[id];
  // biome-ignore lint/correctness/useExhaustiveDependencies: it tells how the step was first seen
  useEffect(() => {
    // With no dependencies this isn't sent again when the step gets done on screen. The name comes
    // from stepNames because it can differ from the id: connect_apps is reported as connect_app.
    reportQepEvent(stepShownEvent({ isCompleted, veskNuxChecklistItem: stepNames[id] }));
  }, []);
  // Ties the button's aria-controls to the panel, so both must use the same value. The panel stays
  // in the page when closed, which keeps that reference valid; inert then keeps its button out of
  // reach of the keyboard.
  const panelId = `step-panel-${id}`;
  return (
    <li className={styles.step}>
      <StylelessButton
        aria-expanded={isExpanded}
        aria-controls={panelId}
        className={styles.row}
        onClick={onToggle}
      >
        <span className={styles.circle} data-is-completed={isCompleted}>
          {isCompleted && <UIIcon src={Check} width={12} height={12} />}
        </span>
        <span className={styles.stepTitle} data-is-completed={isCompleted}>
          {t(titleKey)}
          {isCompleted && (
            <span className={visuallyHidden}> {t('setup_checklist_item_completed')}</span>
          )}
        </span>
        <UIIcon src={isExpanded ? ChevronDown : ChevronRight} width={16} height={16} />
      </StylelessButton>
      <div id={panelId} className={styles.panel} data-is-open={isExpanded} inert={!isExpanded}>
        <div className={styles.panelClip}>
          <div className={styles.panelContent}>
            <div className={styles.explanation}>
              <span>{t(descriptionKey)}</span>
              <ChecklistCtaButton step={step} />
            </div>
            {/* Moving pictures that nobody sees would keep the processor busy. */}
            <div className={styles.picture}>
              {isExpanded && <OnboardingChecklistAsset illustration={illustration} />}
            </div>
          </div>
        </div>
      </div>
    </li>
  );
}
