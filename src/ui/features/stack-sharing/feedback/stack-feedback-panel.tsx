/*
 * Asks a fixed list of questions about a stack, each answered by a thumb and, if the user likes,
 * some words, and reports the answers together. The answers are kept in the state of the inner
 * component under their question; a press adds or withdraws one, which also shows or hides its
 * text field. The submit button appears with the first answer and can be pressed once every
 * question has one. Submitting sends one event per question and then calls onClose.
 */
import { useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { ThumbsDown, ThumbsUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { stackQualityFeedbackEvent, useStackEventReporter } from '#ui/features/stacks/entry.ts';
import * as styles from './stack-feedback-panel.css.ts';

const log = tagged('StackFeedbackPanel');

type Question = 'title' | 'description' | 'items' | 'overall';

/**
 * The order here is the order on screen and of the reported events. The length is also the number
 * of answers that submitting needs, so a question added here becomes required.
 */
const questions: readonly [Question, PlainMessageKey][] = [
  ['title', 'stack_feedback_title_label'],
  ['description', 'stack_feedback_description_label'],
  ['items', 'stack_feedback_items_label'],
  ['overall', 'stack_feedback_overall_label'],
];

interface Answer {
  isGood: boolean;
  /**
   * Empty until the user types; it doesn't count towards being able to submit.
   */
  details: string;
}

export interface StackFeedbackPanelProps {
  stack: Stack;
  /** Takes the panel away. When absent, it stays. */
  onClose?: () => void;
}

/** Asks how good a stack is that was made for the user. Another stack is asked about anew. */
export function StackFeedbackPanel(props: StackFeedbackPanelProps) {
  // Another share id gives another key, so React drops the old Panel together with its answers. A
  // changed stack object with the same id keeps them.
  return <Panel key={getStackShareId(props.stack)} {...props} />;
}
StackFeedbackPanel.displayName = 'StackFeedbackPanel';

function Panel({ stack, onClose }: StackFeedbackPanelProps) {
  const { t } = useTranslation();
  const report = useStackEventReporter(stack);
  // A question is open when its key is missing or holds undefined; withdrawing an answer leaves
  // the latter.
  const [answers, setAnswers] = useState<Partial<Record<Question, Answer>>>({});
  // Counts the values and not the keys: after title is withdrawn and items is answered, there are
  // two keys but the count is 1.
  const count = Object.values(answers).filter(Boolean).length;

  /** A second press takes the answer back. */
  function choose(question: Question, isGood: boolean) {
    const id = getStackShareId(stack);
    log.debugLocal('Stack feedback selected:', id, question, isGood);
    // For an open question this compares undefined with true or false, so the first press never
    // counts as a repeat.
    const isAgain = answers[question]?.isGood === isGood;
    // Changing from one thumb to the other keeps the words already typed. Withdrawing the answer
    // drops them, as the whole entry goes.
    const details = answers[question]?.details ?? '';
    setAnswers({ ...answers, [question]: isAgain ? undefined : { isGood, details } });
  }

  function submit() {
    log.debugLocal('Stack feedback details submitted:', getStackShareId(stack), answers);
    for (const [question] of questions) {
      const answer = answers[question];
      if (!answer) continue;
      report(
        stackQualityFeedbackEvent({
          featureLine: 'suggested_auto_stacks',
          stackQualityType: question,
          stackQualityValue: answer.isGood,
          dismissSuggestedStackType: answer.details,
        }),
      );
    }
    onClose?.();
  }

  return (
    <section aria-label={t('stack_feedback_title')} className={styles.panel}>
      <div className={styles.head}>
        <Title tagName="h2" size="small">
          {t('stack_feedback_title')}
        </Title>
        {onClose && (
          <IconButton variant="borderless" size="small" aria-label={t('close')} onClick={onClose}>
            <UIIcon src={Close} size="small" />
          </IconButton>
        )}
      </div>
      <Text size="small" color="subtle">
        {t('stack_feedback_subtitle')}
      </Text>
      {questions.map(([question, labelKey]) => {
        // While this is undefined, neither thumb shows as pressed and there is no text field.
        const answer = answers[question];
        return (
          <fieldset key={question} className={styles.question}>
            <legend className={styles.label}>{t(labelKey)}</legend>
            {([true, false] as const).map((isGood) => (
              <IconButton
                key={String(isGood)}
                variant="borderless"
                size="small"
                aria-label={isGood ? t('thumbs_up') : t('thumbs_down')}
                aria-pressed={answer?.isGood === isGood}
                className={styles.thumb}
                onClick={() => choose(question, isGood)}
              >
                <UIIcon
                  src={isGood ? ThumbsUp : ThumbsDown}
                  size="small"
                  className={styles.thumbIcon}
                />
              </IconButton>
            ))}
            {answer && (
              <TextArea
                rows={2}
                aria-label={t(labelKey)}
                placeholder={t('stack_feedback_details_placeholder')}
                value={answer.details}
                onChange={({ currentTarget: { value: details } }) =>
                  setAnswers({ ...answers, [question]: { ...answer, details } })
                }
                className={styles.details}
              />
            )}
          </fieldset>
        );
      })}
      {count > 0 && (
        <Button
          variant="primary"
          size="large"
          fullWidth
          disabled={count < questions.length}
          onClick={submit}
        >
          {t('stack_feedback_submit')}
        </Button>
      )}
    </section>
  );
}
