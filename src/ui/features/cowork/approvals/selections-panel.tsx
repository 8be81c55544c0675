import { type KeyboardEvent, type ReactNode, useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { SendButton } from '#ui/thread/prompt/send-button.tsx';
import { sendOnEnter } from '#ui/thread/prompt/send-on-enter.ts';
import * as styles from './question-card.css.ts';

export interface SelectionsPanelProps {
  title: string;
  /** What stands beside the title. */
  controls: ReactNode;
  /** Another question has another one: the keyboard goes to its answers. */
  questionKey: string;
  options: readonly {
    label: string;
    description?: string | null;
    /** Id of the element that says what choosing it does. */
    describedBy?: string;
  }[];
  /** The label of the chosen one. Without it, options do something at once. */
  chosen?: string;
  onChoose: (label: string) => void;
  /** The field for an answer in the user's own words. */
  ownAnswer?: {
    placeholder: string;
    value: string;
    onChange: (text: string) => void;
    onFocus?: () => void;
    onSubmit: () => void;
  };
  /** The user was writing when the question came: the next key isn't meant for it. */
  isInterrupting?: boolean;
  children?: ReactNode;
}

/** A question with numbered answers, in place of the prompt. */
export function SelectionsPanel({
  title,
  controls,
  questionKey,
  options,
  chosen,
  onChoose,
  ownAnswer,
  isInterrupting = false,
  children,
}: SelectionsPanelProps) {
  const { t } = useTranslation();
  const panelRef = useRef<HTMLElement>(null);
  const isFirst = useRef(true);
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each question
  useEffect(() => {
    const panel = panelRef.current;
    const answer =
      panel?.querySelector<HTMLElement>('[aria-pressed="true"]') ??
      panel?.querySelector<HTMLElement>('[data-is-answer]');
    (isFirst.current && isInterrupting ? panel : answer)?.focus();
    isFirst.current = false;
  }, [questionKey]);

  const hasOwnAnswer = ownAnswer !== undefined && ownAnswer.value.trim() !== '';
  // Own words may be there from before. Enter must not choose something else instead.
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each question
  useEffect(() => {
    if (hasOwnAnswer && document.activeElement?.matches('button[data-is-answer]'))
      panelRef.current?.querySelector('textarea')?.focus();
  }, [questionKey, hasOwnAnswer]);
  const submit = () => hasOwnAnswer && ownAnswer.onSubmit();
  /** The panel may come as the user begins to write. Enter after "Leave the receipts alone" must not agree. */
  const writeOwnAnswer = ({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent) => {
    const isText = /^\S$/u.test(key) && !ctrlKey && !metaKey && !altKey;
    // Whoever had begun before it came has the rest of the sentence elsewhere. The field gets the key, too.
    if (isText && target instanceof HTMLButtonElement)
      panelRef.current?.querySelector('textarea')?.focus();
  };
  return (
    <section
      ref={panelRef}
      className={styles.card}
      aria-label={title}
      tabIndex={-1}
      onKeyDown={writeOwnAnswer}
    >
      <div className={styles.head}>
        <span className={styles.title}>{title}</span>
        {controls}
      </div>
      <div className={styles.options}>
        {options.map(({ label, description, describedBy }, place) => (
          <StylelessButton
            key={label}
            className={styles.option}
            data-is-answer
            aria-describedby={describedBy}
            aria-pressed={chosen === undefined ? undefined : label === chosen}
            // The second half of a double click would take the choice back, or answer the next question.
            onClick={({ detail }) => detail < 2 && onChoose(label)}
          >
            <span className={styles.number}>{place + 1}.</span>
            <span className={styles.optionText}>
              {label}
              {description && <span className={styles.description}>{description}</span>}
            </span>
            <span className={styles.enter} aria-hidden="true">
              Enter
            </span>
          </StylelessButton>
        ))}
        {ownAnswer && (
          <div className={joinClasses(styles.option, styles.ownAnswer)}>
            {options.length > 0 && <span className={styles.number}>{options.length + 1}.</span>}
            <TextArea
              isTransparent
              maxRows={6}
              className={styles.ownText}
              data-is-answer
              aria-label={ownAnswer.placeholder}
              placeholder={ownAnswer.placeholder}
              value={ownAnswer.value}
              onChange={(event) => ownAnswer.onChange(event.target.value)}
              onFocus={ownAnswer.onFocus}
              onKeyDown={sendOnEnter(submit)}
            />
            {hasOwnAnswer && <SendButton label={t('cowork_submit')} isReady onSend={submit} />}
          </div>
        )}
      </div>
      {children}
    </section>
  );
}
