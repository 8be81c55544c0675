/*
 * Lets the user pick options for several questions at once and sends them all with one button. The
 * picks live in a map from dimension to chosen values, and the list of answers is worked out from
 * it on each render. The same list feeds both the action and the text that goes with it. Sending
 * locks the card, and a failure opens it again with the picks kept.
 */
import { useState } from 'react';
import {
  formatRefinementAnswers,
  type RefinementAnswer,
  type RefinementCard,
  type RefinementCardsComponent,
  toRefinementCards,
} from '#chat-model/refinement-card.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { OptionChip } from '#ui/design/chip/option-chip.tsx';
import type { AnswerCard } from '../../answer-card.ts';
import { readCardAction, toCardAction } from '../card-action.ts';
import * as cards from '../cards.css.ts';
import { useUntilAnswered } from '../use-until-answered.ts';

/**
 * With done, the card starts from the picks that were sent; without act, it can't be changed.
 */
export interface RefinementCardsCardProps extends Pick<AnswerCard, 'act' | 'done'> {
  cards: NonNullable<RefinementCardsComponent['cards']>;
}

/** What the assistant wants to know before it goes on. */
export function RefinementCardsCard({ cards: given, act, done }: RefinementCardsCardProps) {
  const { t } = useTranslation();
  const questions = toRefinementCards(given);
  const sentBefore = done && readCardAction(done);
  const [isSent, setIsSent] = useUntilAnswered(act, false);
  // Worked out only on the first render, so later changes to the cards or to done don't overwrite
  // the user's picks. What was sent before wins over the options that are selected by default.
  const [chosen, setChosen] = useState<ReadonlyMap<string, readonly string[]>>(
    () =>
      new Map(
        questions.map(({ dimension, options }) => [
          dimension,
          options
            .filter(({ value, selected }) =>
              sentBefore
                ? sentBefore.some(([key, sent]) => key === dimension && sent === value)
                : selected,
            )
            .map(({ value }) => value),
        ]),
      ),
  );
  // With 'a' and 'b' chosen in a multi_select, pressing 'a' leaves 'b', and pressing 'c' gives all
  // three. In other types a press replaces the old pick, and pressing the chosen one leaves none.
  const toggle = ({ dimension, options_type: type }: RefinementCard, value: string) => {
    const known = chosen.get(dimension) ?? [];
    const isChosen = known.includes(value);
    const others = type === 'multi_select' ? known.filter((it) => it !== value) : [];
    // The map is copied because React skips the render if it gets the same object back.
    setChosen(new Map(chosen).set(dimension, isChosen ? others : [...others, value]));
  };
  // One entry for each value, so a question with two picks appears twice with the same dimension,
  // and one without picks doesn't appear.
  const answers = questions.flatMap(({ dimension, message }) =>
    (chosen.get(dimension) ?? []).map(
      (selectedValue): RefinementAnswer => ({ dimension, selectedValue, question: message }),
    ),
  );
  const send = () => {
    const values = answers.map((it) => [it.dimension, it.selectedValue] as const);
    // The last question names the action for the whole card; a missing or empty type gives
    // 'submit_refinement'.
    const actionId = questions.at(-1)?.action_type || 'submit_refinement';
    setIsSent(true);
    act?.(toCardAction(actionId, values), formatRefinementAnswers(answers, questions)).catch(() =>
      setIsSent(false),
    );
  };
  // Guards the options and the send button alike. The button also needs at least one answer in the
  // whole card, not one for each question.
  const isOpen = act !== undefined && !isSent;
  return (
    <section className={cards.card}>
      {questions.map((question) => (
        <fieldset key={question.dimension} className={cards.question} disabled={!isOpen}>
          <legend className={cards.title}>{question.message}</legend>
          <div className={cards.options}>
            {question.options.map(({ label, value }) => {
              const isSelected = chosen.get(question.dimension)?.includes(value) ?? false;
              return (
                <OptionChip
                  key={value}
                  isSelected={isSelected}
                  disabled={!isOpen}
                  onClick={() => toggle(question, value)}
                >
                  <Chip.Content>{label}</Chip.Content>
                </OptionChip>
              );
            })}
          </div>
        </fieldset>
      ))}
      <div className={cards.foot}>
        <Button variant="primary" disabled={!isOpen || answers.length === 0} onClick={send}>
          {t('send')}
        </Button>
      </div>
    </section>
  );
}
