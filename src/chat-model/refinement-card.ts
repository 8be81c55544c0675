import type { FlairComponent } from './flair.ts';

export type RefinementCardsComponent = Extract<FlairComponent, { '.tag': 'refinement_cards' }>;

/** A question of the assistant that makes a request more precise. */
export interface RefinementCard {
  /** The subject of the question; the answer names it. */
  dimension: string;
  display_type?: string;
  /** Cards with lower numbers come first. */
  priority?: number;
  action_type?: string;
  /** The question. */
  message: string;
  /** "multi_select" for several answers. */
  options_type?: string;
  options: { label: string; value: string; selected?: boolean }[];
}

export interface RefinementAnswer {
  dimension: string;
  selectedValue: string;
  selectedLabel?: string;
  question?: string;
}

/** In the order in which they are to be asked. */
export function toRefinementCards(
  cards: NonNullable<RefinementCardsComponent['cards']>,
): RefinementCard[] {
  return cards.map(toCard).sort((a, b) => (a.priority ?? 0) - (b.priority ?? 0));
}

function toCard({
  dimension = '',
  message = '',
  options = [],
  options_type = '',
  display_type = '',
  action_type = '',
  priority,
}: NonNullable<RefinementCardsComponent['cards']>[number]): RefinementCard {
  return {
    dimension,
    message,
    action_type,
    priority: Number(priority ?? 0),
    options_type: display_type === 'multi_select' ? display_type : options_type,
    options: options.map(({ label = '', value = label, selected = false }) => ({
      label,
      value,
      selected,
    })),
  };
}

/** The questions with their answers, as markdown in which nothing that they say is a sign of its own. */
export function formatRefinementAnswers(
  answers: readonly RefinementAnswer[],
  cards: readonly RefinementCard[],
): string {
  const groups = Map.groupBy(answers, ({ dimension }) => dimension);
  return Array.from(groups, ([dimension, group]) => {
    const card = cards.find((it) => it.dimension === dimension);
    const question = group[0]?.question || card?.message || dimension;
    const labels = group.map(
      ({ selectedLabel, selectedValue }) =>
        selectedLabel ||
        card?.options.find(({ value }) => value === selectedValue)?.label ||
        selectedValue,
    );
    return `**${escapeMarkdown(question)}**  \n${labels.map(escapeMarkdown).join(', ')}`;
  }).join('\n\n');
}

function escapeMarkdown(text: string): string {
  return text.replace(/[\\`*_{}[\]()<>#+\-.!|~]/g, '\\$&');
}
