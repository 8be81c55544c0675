/*
 * Holds the builder's questions for a wish that says too little, and gives them out in two forms.
 * refinementHintsIn returns objects in the user's language, which BuildChat stores as cards;
 * hintsAsJson returns a string in English.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import type { BuildAppRefinementHintSchema } from '#schemas/agentic-apps.ts';

type Hint = MessageInitShape<typeof BuildAppRefinementHintSchema>;

/** What the builder asks when a wish says too little. */
const refinementHints = [
  {
    dimension: 'subject',
    displayType: 'chips',
    optionsType: 'multi_select',
    priority: 1,
    rerunType: 'full',
    message: 'What should the agent look at?',
    options: [
      { label: 'What my team writes', value: 'team' },
      { label: 'What customers ask', value: 'customers' },
      { label: 'My meetings', value: 'meetings' },
    ],
  },
  {
    dimension: 'length',
    displayType: 'chips',
    optionsType: 'single_select',
    priority: 2,
    rerunType: 'full',
    message: 'How long may its answer be?',
    options: [
      { label: 'A few lines', value: 'short' },
      { label: 'As long as it takes', value: 'long' },
    ],
  },
] as const satisfies readonly Hint[];

/** The questions in the user's language. */
export function refinementHintsIn(translate: (text: string) => string) {
  // Only the message and the labels are translated. The values stay, since the phrases in
  // instruction-language.ts name them: "What should the agent look at? team".
  return refinementHints.map((hint) => ({
    ...hint,
    message: translate(hint.message),
    options: hint.options.map(({ label, value }) => ({ label: translate(label), value })),
  }));
}

export type RefinementHints = ReturnType<typeof refinementHintsIn>;

/** The questions as older builders ask them: the reply itself is JSON. */
export function hintsAsJson(): string {
  // Three keys are taken out and written again in snake case; the rest have the same name in both
  // forms.
  return JSON.stringify({
    refinement_hints: refinementHints.map(({ displayType, optionsType, rerunType, ...hint }) => ({
      ...hint,
      display_type: displayType,
      options_type: optionsType,
      rerun_type: rerunType,
    })),
    response_text: askingText,
  });
}

/**
 * The number is part of the text, so it has to change when a question is added or removed.
 */
export const askingText = 'Two questions, so that it does what you need:';
