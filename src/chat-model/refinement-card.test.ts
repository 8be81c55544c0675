/*
 * Checks how answers to refinement cards are grouped by dimension and written as markdown.
 */
import { expect, it } from 'vitest';
import { formatRefinementAnswers } from './refinement-card.ts';

it('puts answers below their questions, and markdown in them stays text', () => {
  const card = {
    dimension: 'content',
    message: 'What *belongs* to it?',
    options: [{ label: 'Dates [all]', value: 'dates' }],
  };
  // "dates" finds its label on the card, "team" brings its own, and "costs", which is no option
  // there, shows its bare value.
  const answers = [
    { dimension: 'content', selectedValue: 'dates' },
    { dimension: 'audience', selectedValue: 'team', selectedLabel: 'My team' },
    { dimension: 'content', selectedValue: 'costs' },
  ];
  expect(formatRefinementAnswers(answers, [card])).toBe(
    '**What \\*belongs\\* to it?**  \nDates \\[all\\], costs\n\n**audience**  \nMy team',
  );
});
