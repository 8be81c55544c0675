/*
 * Asks a series of questions one by one and sends the answers in a single action. The number of
 * answers so far is also the index of the question on show, so adding one moves the card on. The
 * last answer isn't added to that state but goes into the sent set, which replaces the form with
 * the given answers. If sending fails, the sent set is cleared and the last question is back.
 */
import { type FormEvent, useEffect, useRef, useState } from 'react';
import type { FlairComponent } from '#chat-model/flair.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import type { AnswerCard } from '../../answer-card.ts';
import { readCardAction, toCardAction } from '../card-action.ts';
import * as cards from '../cards.css.ts';
import { useUntilAnswered } from '../use-until-answered.ts';

type Questions = NonNullable<Extract<FlairComponent, { '.tag': 'question_prompt' }>['questions']>;
/**
 * Pairs in the order of the questions, in the form that toCardAction takes and readCardAction
 * gives back.
 */
type Answers = readonly (readonly [id: string, answer: string])[];

/**
 * An action that is already done comes in as done, and its answers win over those sent from here.
 */
export interface QuestionPromptCardProps extends Pick<AnswerCard, 'act' | 'done'> {
  questions: Questions;
}

/** Questions of the assistant, one at a time. All answers go out together. */
export function QuestionPromptCard({ questions, act, done }: QuestionPromptCardProps) {
  const { t } = useTranslation();
  const [answers, setAnswers] = useState<Answers>([]);
  // Apart from the answers, so that a failed send doesn't lose the earlier ones or move past the
  // last question.
  const [sent, setSent] = useUntilAnswered<Answers | undefined>(act, undefined);
  const [text, setText] = useState('');
  const formRef = useRef<HTMLFormElement>(null);
  // Moves the focus to the first option, or to the field if there are no options. It does nothing
  // before the first answer, so a card that has just appeared doesn't take the focus from
  // elsewhere.
  useEffect(() => {
    // What was pressed has gone with its question.
    if (answers.length > 0) formRef.current?.querySelector<HTMLElement>('button, input')?.focus();
  }, [answers]);
  const given = done ? readCardAction(done) : sent;
  const question = questions[answers.length];
  if (given) return <GivenAnswers questions={questions} answers={given} />;
  if (!question) return null;
  const { id = '', header, question: words, options = [], is_other, is_secret } = question;
  // A question without options needs the field, or it couldn't be answered. The field also comes
  // with options when other answers are allowed or the answer is secret.
  const hasField = is_other || is_secret || options.length === 0;

  const answer = (value: string) => {
    // With two questions, the first answer makes one of two and moves on; the second makes two of
    // two and sends both. The state is still the old one here, so the full list is built by hand.
    const all = [...answers, [id, value] as const];
    if (all.length < questions.length) {
      setText('');
      setAnswers(all);
      return;
    }
    // The text stays for another try.
    setSent(all);
    act?.(toCardAction('submit_answers', all)).catch(() => setSent(undefined));
  };
  // Keeps the browser from submitting the form and loading a page. Blank text is ignored, and the
  // rest goes out without spaces at its ends.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (text.trim()) answer(text.trim());
  };
  return (
    <form ref={formRef} className={cards.card} onSubmit={submit}>
      <fieldset className={cards.question} disabled={!act}>
        <legend className={cards.title}>{words}</legend>
        {header && <p className={cards.text}>{header}</p>}
        <div className={cards.options}>
          {options.map(({ label = '', description }) => (
            <Button key={label} variant="opacity" title={description} onClick={() => answer(label)}>
              {label}
            </Button>
          ))}
        </div>
      </fieldset>
      <div className={cards.foot}>
        {hasField && (
          <>
            <TextInput.Container className={cards.grow}>
              <TextInput.Input
                aria-label={words}
                type={is_secret ? 'password' : 'text'}
                placeholder={is_secret ? '' : t('apps_v3_refinement_custom_response_placeholder')}
                autoComplete="off"
                disabled={!act}
                value={text}
                onChange={(event) => setText(event.target.value)}
              />
            </TextInput.Container>
            <Button type="submit" variant="primary" disabled={!act || !text.trim()}>
              {t(answers.length + 1 < questions.length ? 'next' : 'send')}
            </Button>
          </>
        )}
        {questions.length > 1 && (
          <span className={cards.count}>
            {t('citation_source_counter', {
              current: answers.length + 1,
              total: questions.length,
            })}
          </span>
        )}
      </div>
    </form>
  );
}

/** What the user has answered, but for secrets. */
function GivenAnswers({ questions, answers }: { questions: Questions; answers: Answers }) {
  // Looked up by id, so the rows follow the questions and not the order of the answers. A question
  // without an answer keeps its row with an empty value, and a secret shows the same dots whatever
  // its length.
  const byId = new Map(answers);
  return (
    <dl className={cards.given}>
      {questions.map(({ id = '', question, is_secret }) => (
        <div key={id} className={cards.settled}>
          <dt className={cards.grow}>{question}</dt>
          <dd className={cards.answer}>{is_secret ? '••••••' : byId.get(id)}</dd>
        </div>
      ))}
    </dl>
  );
}
