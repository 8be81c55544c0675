/*
 * Leads the user through an agent's questions one at a time and sends the answers together. The
 * texts, the chosen options and the place of the current question are one value from
 * useKeptAnswers, which edits replace as a whole. Choosing an option or submitting own words leads
 * to goOn, which moves to the next question or, after the last, submits. Kept answers are
 * forgotten once onAnswer reports that they arrived, or when the user dismisses the questions.
 */
import { useEffect, useRef } from 'react';
import type { AgentRequestResult } from '#api/cowork-protocol/agent-requests.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { ChevronLeft, ChevronRight, Close } from '#ui/design/icons/component-glyphs.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import {
  type Answers,
  clearOption,
  isAnswered,
  toggleOption,
  toResult,
  writeText,
} from './answers.ts';
import type { QuestionsRequest } from './approval-request.ts';
import { PanelButton } from './panel-button.tsx';
import * as styles from './question-card.css.ts';
import { SelectionsPanel } from './selections-panel.tsx';
import { useKeptAnswers } from './use-kept-answers.ts';

/** Milliseconds in which the user sees what they chose. */
const chosenForMs = 150;

export interface QuestionsPanelProps {
  sessionId: string;
  request: QuestionsRequest;
  /** Resolves to whether the answer has arrived. */
  onAnswer: (result: AgentRequestResult) => Promise<boolean>;
  /** Ends the agent's turn, as it can't go on without an answer. */
  onDismiss: () => void;
  /**
   * Makes the first question focus the panel itself instead of an answer, so that a stray Enter
   * chooses nothing.
   */
  isInterrupting: boolean;
}

/** The agent's questions, one after the other. Each request gets a panel of its own. */
export function QuestionsPanel({
  sessionId,
  request,
  onAnswer,
  onDismiss,
  isInterrupting,
}: QuestionsPanelProps) {
  const { t } = useTranslation();
  const { questions } = request.params;
  const { answers, change: setAnswers, forget } = useKeptAnswers(sessionId, questions);
  // A ref changes at once, so a second submit is stopped even before the next render.
  const isSent = useRef(false);
  // The pending step to the next question. Each change clears it, so paging on within the 150 ms
  // doesn't skip a question.
  const advance = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Without this, a step still pending could submit after the panel is gone.
  useEffect(() => () => clearTimeout(advance.current), []);

  const submit = useStableCallback(async () => {
    if (isSent.current) return;
    isSent.current = true;
    // What didn't arrive can be answered again.
    isSent.current = await onAnswer(toResult(answers, questions));
    if (isSent.current) forget();
  });
  // The timer calls this after a choice was stored, so it needs the answers as they are then;
  // those from the click would undo the choice. Of three questions, places 0 and 1 move on and
  // place 2 submits.
  const goOn = useStableCallback(() => {
    if (answers.place >= questions.length - 1) void submit();
    else setAnswers({ ...answers, place: answers.place + 1 });
  });
  const change = (next: Answers) => {
    clearTimeout(advance.current);
    setAnswers(next);
  };

  const question = questions[answers.place];
  // Covers an empty list and a place past its end. It has to stand below the hooks, which must run
  // on every render.
  if (!question) return null;
  const { id, options } = question;
  const choose = (label: string) => {
    change(toggleOption(answers, id, label));
    // Here answers is still the value from before the change. Pressing B while A is chosen moves
    // on; pressing A again takes it back and stays. The timer is set after change, which would
    // clear it.
    if (answers.options[id] !== label) advance.current = setTimeout(goOn, chosenForMs);
  };
  const showOther = (step: 1 | -1) => change({ ...answers, place: answers.place + step });
  // A single question has no other, so it gets no button here and is sent by its option or field.
  const isAnotherAnswered = questions.some(
    (other) => other !== question && isAnswered(answers, other.id),
  );
  return (
    <SelectionsPanel
      title={question.question}
      questionKey={id}
      isInterrupting={isInterrupting}
      options={options}
      chosen={answers.options[id] ?? ''}
      onChoose={choose}
      {...((question.isOther || options.length === 0) && {
        ownAnswer: {
          placeholder: t('cowork_user_input_other_placeholder'),
          value: answers.texts[id] ?? '',
          onChange: (text: string) => change(writeText(answers, id, text)),
          // Entering the field also cancels a pending step, so the question doesn't change under
          // the user's hands.
          onFocus: () => change(clearOption(answers, id)),
          onSubmit: goOn,
        },
      })}
      controls={
        <>
          {questions.length > 1 && (
            <>
              <PanelButton
                icon={ChevronLeft}
                label={t('cowork_user_input_prev_question')}
                disabled={answers.place === 0}
                onClick={() => showOther(-1)}
              />
              <span className={styles.page}>
                {t('cowork_user_input_pagination', {
                  current: answers.place + 1,
                  total: questions.length,
                })}
              </span>
              <PanelButton
                icon={ChevronRight}
                label={t('cowork_user_input_next_question')}
                disabled={answers.place === questions.length - 1}
                onClick={() => showOther(1)}
              />
            </>
          )}
          <PanelButton
            icon={Close}
            label={t('cowork_user_input_dismiss')}
            onClick={() => {
              forget();
              onDismiss();
            }}
          />
        </>
      }
    >
      {/* Nobody has to answer all of them. */}
      {isAnotherAnswered && (
        <div className={styles.foot}>
          <Button variant="primary" onClick={() => void submit()}>
            {t('cowork_submit')}
          </Button>
        </div>
      )}
    </SelectionsPanel>
  );
}
