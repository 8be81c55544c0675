/*
 * Keeps one turn of an agent's build chat in the store while its reply is still growing. The
 * constructor opens the agent as editor, takes over the earlier messages unless the user starts
 * over, and saves the new question at once. After that, add and showCards each change one field
 * and hand the whole list to the desk again.
 */
import { randomUUID } from 'node:crypto';
import { BuildAppInputType, type BuildAppRequest } from '#schemas/agentic-apps.ts';
import type { AgentDesk } from './agent-desk.ts';
import type { BuildMessages, StoredAgent } from './agent-record.ts';
import type { RefinementHints } from './refinement.ts';

/** The chat as it is stored: the turn stands at its end, and grows. */
export class BuildChat {
  readonly #desk: AgentDesk;
  readonly #agent: StoredAgent;
  readonly #before: BuildMessages;
  /**
   * One id for all saves, so that the growing reply stays the same message. The cards build their
   * envelope id from it too.
   */
  readonly #replyId = randomUUID();
  #text = '';
  #cards: RefinementHints | undefined;

  constructor(desk: AgentDesk, { appId, input, inputType }: BuildAppRequest) {
    this.#desk = desk;
    this.#agent = desk.open(appId, 'editor');
    const isNew = inputType === BuildAppInputType.BUILD_APP_INPUT_TYPE_START_OVER;
    // The instructions themselves are nothing that was said.
    const text = inputType === BuildAppInputType.EDIT_INSTRUCTIONS ? '' : input;
    const question = { '.tag': 'user_message' as const, text };
    this.#before = [
      ...(isNew ? [] : desk.buildMessages(this.#agent)),
      { id: randomUUID(), timestamp: new Date().toISOString(), message_type: question },
    ];
    this.#save();
  }

  add(text: string): void {
    this.#text += text;
    this.#save();
  }

  showCards(cards: RefinementHints): void {
    this.#cards = cards;
    this.#save();
  }

  #save(): void {
    const reply = {
      '.tag': 'assistant_message' as const,
      text: this.#text,
      ...(this.#cards && { flair: [refinementCards(this.#replyId, this.#cards)] }),
    };
    // Without text there is no reply in the list, which then ends with the user's message. Cards
    // shown before the first text wait in their field and are stored together with that text.
    this.#desk.saveBuildMessages(this.#agent, [
      ...this.#before,
      ...(this.#text
        ? [{ id: this.#replyId, timestamp: new Date().toISOString(), message_type: reply }]
        : []),
    ]);
  }
}

function refinementCards(id: string, hints: RefinementHints) {
  return {
    envelope_id: `builder-refinement-${id}`,
    type_uri: 'flair.component.refinement_cards.v1',
    payload_or_empty: {
      '.tag': 'payload' as const,
      component: {
        '.tag': 'refinement_cards' as const,
        cards: hints.map(({ displayType, optionsType, rerunType: _, ...hint }) => ({
          ...hint,
          display_type: displayType,
          options_type: optionsType,
          action_type: 'submit_refinement',
          options: hint.options.map((option) => ({ ...option, selected: false })),
        })),
      },
    },
  };
}
