/*
 * Shows the answers to a profiling question as tiles, in either a radio group or a group of
 * several choices. The parent owns the selection: a change reports an event and hands up the
 * complete new list, never just the difference. The reveal starts when the parent says so, and
 * hidden tiles still take part in the layout.
 */
import { useId } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import type { ProfilingQuestion } from '#ui/features/chat/entry.ts';
import { AnswerTile } from '../frame/choice-tile.tsx';
import { useStaggeredReveal } from '../frame/use-staggered-reveal.ts';
import { workTypeEvent } from '../onboarding-events.ts';
import * as styles from './steps.css.ts';

export interface ProfilingAnswerGridProps {
  question: ProfilingQuestion;
  selectedAnswer: readonly string[];
  /**
   * Gets the whole selection. With single choice that is a list of one, which replaces what was
   * selected.
   */
  onChange: (values: readonly string[]) => void;
  /** Until it is true, the answers keep their room free. */
  hasAnimationStarted?: boolean;
  onAnimationComplete?: (() => void) | undefined;
  /** Several answers can be given. */
  multiSelect?: boolean;
}

/** The answers to a question, which appear one after the other. */
export function ProfilingAnswerGrid({
  question: { questionValues, label },
  selectedAnswer,
  onChange,
  hasAnimationStarted = false,
  onAnimationComplete,
  multiSelect = false,
}: ProfilingAnswerGridProps) {
  // The tiles share a name that belongs to this grid alone, so two grids on a page don't mix their
  // radio buttons.
  const name = useId();
  const isVisible = useStaggeredReveal({
    count: questionValues.length,
    stepMs: 24,
    tailMs: 220,
    hasStarted: hasAnimationStarted,
    onComplete: onAnimationComplete,
  });
  return (
    // biome-ignore lint/a11y/useAriaPropsSupportedByRole: both roles have names.
    <div role={multiSelect ? 'group' : 'radiogroup'} aria-label={label} className={styles.answers}>
      {questionValues.map((answer, index) => (
        <AnswerTile
          key={answer.value}
          name={name}
          label={answer.label}
          className={styles.revealed}
          data-is-hidden={!isVisible(index) || undefined}
          isOneOfSeveral={multiSelect}
          checked={selectedAnswer.includes(answer.value)}
          onChange={() => {
            // With several choices this is reported for an answer that is taken back, too.
            reportPlainQepEvent(workTypeEvent({ veskProfilingWorkType: answer.value }));
            onChange(multiSelect ? toggled(selectedAnswer, answer.value) : [answer.value]);
          }}
        />
      ))}
    </div>
  );
}

/**
 * Returns a new list and leaves the old one alone. From a, b the value a gives b; once more gives
 * b, a, so the order is that of choosing.
 */
function toggled(answers: readonly string[], value: string): readonly string[] {
  return answers.includes(value) ? answers.filter((it) => it !== value) : [...answers, value];
}
