/*
 * Shows a plan as an ordered list with a count of completed steps, and lets the user unfold what
 * was done for each. PlanCard matches steps and items by place and settles the status to show, and
 * PlanStepRow draws the step and remembers whether it is open. That state lives in the row and
 * hangs on its place in the list, so a step whose text changes stays open.
 */
import { useState } from 'react';
import type { PlanStep } from '#api/cowork-protocol/notifications.ts';
import type { ThinkingItem } from '#chat-model/cowork/item-kinds.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Plan } from './glyphs.ts';
import * as styles from './plan-card.css.ts';
import { markLabels, StatusMark } from './status-mark.tsx';
import { isThinkingItemVisible } from './thinking-kinds.tsx';
import { ThinkingRows } from './thinking-rows.tsx';
import { chevron } from './thinking-section.css.ts';

export interface PlanCardProps {
  /**
   * The place of a step here is the index into itemsByStep, so both have to keep the same order.
   */
  steps: readonly PlanStep[];
  /** What the agent did for each step, by the place of the step. */
  itemsByStep: readonly (readonly ThinkingItem[])[];
  /** The agent is at work. When it isn't, a step that was begun waits like the next ones. */
  isRunning?: boolean;
}

/**
 * One shared list for steps without items. A lookup can give undefined even within the length,
 * since foldUnderPlans fills only the places that have items.
 */
const none: readonly ThinkingItem[] = [];

/** The plan as a list that the agent ticks off. */
export function PlanCard({ steps, itemsByStep, isRunning = false }: PlanCardProps) {
  const { t } = useTranslation();
  // Counts the completed steps and not the place of the one in progress: completed, inProgress and
  // pending give 1 of 3.
  const current = steps.filter(({ status }) => status === 'completed').length;
  return (
    <section className={styles.card} aria-label={t('cowork_current_plan_label')}>
      <div className={styles.head}>
        <UIIcon src={Plan} width={14} height={14} />
        {t('cowork_current_plan_label')}
        <span className={styles.count}>
          {t('cowork_user_input_pagination', { current, total: steps.length })}
        </span>
      </div>
      <ol className={styles.steps} aria-label={t('cowork_plan_steps_label')}>
        {steps.map(({ step, status }, place) => (
          <PlanStepRow
            // biome-ignore lint/suspicious/noArrayIndexKey: steps keep their places
            key={place}
            text={step}
            status={status === 'inProgress' && !isRunning ? 'pending' : status}
            items={itemsByStep[place] ?? none}
          />
        ))}
      </ol>
    </section>
  );
}

interface PlanStepRowProps {
  text: string;
  /**
   * As PlanCard passes it on: a step in progress comes as pending when the agent isn't running,
   * which also keeps its rows from being marked as growing.
   */
  status: PlanStep['status'];
  items: readonly ThinkingItem[];
}

/** What was done for a step shows when the user wants it. */
function PlanStepRow({ text, status, items }: PlanStepRowProps) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  // Items that draw nothing, such as reasoning without text yet, don't count. If no other is left,
  // the step is plain text without a button.
  const rows = items.filter(isThinkingItemVisible);
  // The label of the button replaces its text for screen readers, so it has to name the step and
  // its status itself.
  const details = { step: text, status: t(markLabels[status]) };
  // The check of the length beside isOpen matters when the rows vanish while the step is open: the
  // button goes, and the list goes with it.
  return (
    <li>
      <div className={styles.step} data-status={status}>
        <StatusMark status={status} />
        {rows.length > 0 ? (
          <StylelessButton
            className={styles.toggle}
            aria-expanded={isOpen}
            aria-label={t('cowork_plan_step_details_toggle', details)}
            onClick={() => setIsOpen(!isOpen)}
          >
            {text}
            <UIIcon src={ChevronRight} width={14} height={14} className={chevron} />
          </StylelessButton>
        ) : (
          text
        )}
      </div>
      {isOpen && rows.length > 0 && (
        <ThinkingRows items={rows} isGrowing={status === 'inProgress'} />
      )}
    </li>
  );
}
