/*
 * Takes the user through a list of questions one at a time and hands the answers to `onDone`. The
 * replies to all questions live in one map keyed by `dimension`, while `step` says which one is
 * shown, so going back finds the earlier reply again. Clicks and typing replace the current reply,
 * and `toAnswers` translates the replies when the user finishes. Leaving early passes on the
 * replies up to and including the current question, so options preselected in later ones aren't
 * sent.
 */
import { useEffect, useId, useRef, useState } from 'react';
import type { RefinementAnswer, RefinementCard } from '#chat-model/refinement-card.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { stepFocus } from '../looks/step-focus.ts';
import * as styles from './refinement-panel.css.ts';

export interface RefinementPanelProps {
  /**
   * Each `dimension` must occur once, since two questions with the same one would share a reply.
   */
  questions: readonly RefinementCard[];
  /** Gets no answers from a user who has skipped all questions. */
  onDone: (answers: RefinementAnswer[]) => void;
}

/**
 * In a single-choice question, picking an option clears the text and typing clears the option.
 * With multiple choice both can be filled.
 */
interface Reply {
  values: readonly string[];
  own: string;
}

const noReply: Reply = { values: [], own: '' };

/** The builder's questions one after the other, where the user otherwise writes. */
export function RefinementPanel({ questions, onDone }: RefinementPanelProps) {
  const { t } = useTranslation();
  const titleId = useId();
  const listRef = useRef<HTMLDivElement>(null);
  const [step, setStep] = useState(0);
  // Filled once, at mount, with the options that come preselected. Questions that arrive later
  // have no entry and fall back to `noReply`.
  const [replies, setReplies] = useState<ReadonlyMap<string, Reply>>(
    () => new Map(questions.map((question) => [question.dimension, chosenBefore(question)])),
  );
  const question = questions[step];
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each question
  useEffect(() => listRef.current?.querySelector('button')?.focus(), [step]);
  // Covers an empty list. It has to stay below the hooks, which React needs in the same order on
  // each render.
  if (!question) return null;

  const { dimension, message, options, options_type: type } = question;
  // Any other type is treated as single choice.
  const isMultiple = type === 'multi_select';
  const reply = replies.get(dimension) ?? noReply;
  const isLast = step === questions.length - 1;
  // Copies the map, because React would take the same, mutated map for no change.
  const change = (next: Reply) => setReplies(new Map(replies).set(dimension, next));
  // With multiple choice, `a` clicked in `[a, b]` leaves `[b]`, and `c` gives `[a, b, c]`. With
  // single choice, `b` replaces `a`, and a second click on `b` leaves nothing chosen.
  const toggle = (value: string) => {
    const isChosen = reply.values.includes(value);
    const others = isMultiple ? reply.values.filter((it) => it !== value) : [];
    change({ own: isMultiple ? reply.own : '', values: isChosen ? others : [...others, value] });
  };
  // `known` lets a caller pass replies that aren't rendered yet: `setReplies` doesn't alter the
  // `replies` of this render.
  const goOn = (known = replies) => {
    if (isLast) onDone(questions.flatMap((it) => toAnswers(it, known.get(it.dimension))));
    else setStep(step + 1);
  };
  // Also drops preselected options and typed text, so a skipped question yields no answer. The new
  // map goes straight to `goOn`, or skipping the last question would still send its old reply.
  const skip = () => {
    const known = new Map(replies).set(dimension, noReply);
    setReplies(known);
    goOn(known);
  };
  // Text made of spaces doesn't count, in line with `toAnswers`, which trims it away.
  const hasAnswer = reply.values.length > 0 || reply.own.trim() !== '';
  return (
    <section className={styles.panel} aria-labelledby={titleId}>
      <header className={styles.head}>
        <h3 id={titleId} className={styles.title}>
          {message}
        </h3>
        {questions.length > 1 && (
          <span className={styles.step}>
            {t('apps_v3_refinement_step_indicator', { current: step + 1, total: questions.length })}
          </span>
        )}
      </header>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would need a second name */}
      <div
        ref={listRef}
        role="group"
        aria-label={t(
          isMultiple
            ? 'apps_v3_refinement_select_all_label'
            : 'apps_v3_refinement_select_one_label',
        )}
        onKeyDown={stepFocus}
      >
        {options.map(({ label, value }, index) => (
          <StylelessButton
            key={value}
            className={styles.option}
            aria-pressed={reply.values.includes(value)}
            onClick={() => toggle(value)}
          >
            <span className={styles.number} aria-hidden>
              {index + 1}.
            </span>
            {label}
          </StylelessButton>
        ))}
      </div>
      <div className={styles.own}>
        <span className={styles.number} aria-hidden>
          {options.length + 1}.
        </span>
        <TextInput.Container isTransparent size="small" className={styles.ownField}>
          <TextInput.Input
            aria-label={t('apps_v3_refinement_custom_response_placeholder')}
            placeholder={t('apps_v3_refinement_custom_response_placeholder')}
            value={reply.own}
            onChange={({ currentTarget }) =>
              change({ own: currentTarget.value, values: isMultiple ? reply.values : [] })
            }
            onKeyDown={(event) => {
              // Follows the same condition as the disabled button. An Enter that merely confirms a
              // word in an input method mustn't move on.
              if (event.key === 'Enter' && !event.nativeEvent.isComposing && hasAnswer) goOn();
            }}
          />
        </TextInput.Container>
      </div>
      <footer className={styles.foot}>
        {step > 0 && (
          <Button variant="borderless" onClick={() => setStep(step - 1)}>
            {t('apps_v3_refinement_back')}
          </Button>
        )}
        <Button variant="borderless" onClick={skip}>
          {t('apps_v3_refinement_skip')}
        </Button>
        {!isLast && (
          <Button
            variant="borderless"
            onClick={() =>
              onDone(
                questions
                  .slice(0, step + 1)
                  .flatMap((it) => toAnswers(it, replies.get(it.dimension))),
              )
            }
          >
            {t('apps_v3_refinement_skip_all')}
          </Button>
        )}
        <Button
          variant="primary"
          className={styles.goOn}
          disabled={!hasAnswer}
          onClick={() => goOn()}
        >
          {t(isLast ? 'apps_v3_refinement_build' : 'apps_v3_refinement_continue')}
        </Button>
      </footer>
    </section>
  );
}

function chosenBefore({ options }: RefinementCard): Reply {
  return { own: '', values: options.filter((it) => it.selected).map(({ value }) => value) };
}

/**
 * Gives one answer per chosen option and one more for typed text. `values: ['eu']` with `own: '
 * Asia '` becomes two answers, `eu` with its label and `Asia` without one; an empty or absent
 * reply gives an empty list, which `flatMap` drops.
 */
function toAnswers(
  { dimension, message: question, options }: RefinementCard,
  { values, own }: Reply = noReply,
): RefinementAnswer[] {
  const chosen = values.map((selectedValue) => {
    // The label is looked up again because a reply stores just values. If none is found, the key
    // is left out.
    const selectedLabel = options.find(({ value }) => value === selectedValue)?.label;
    return { dimension, question, selectedValue, ...(selectedLabel && { selectedLabel }) };
  });
  const text = own.trim();
  return text ? [...chosen, { dimension, question, selectedValue: text }] : chosen;
}
