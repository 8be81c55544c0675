import type { ConversationKvStore } from './conversation-kv-store.ts';

export interface UnsentPrompt {
  text: string;
  /** Nothing has been said there: no list leads to the chat. */
  isInNewChat: boolean;
}

/**
 * What users have written and not sent, on the disk by the cloud's id of the conversation. Those that the cloud
 * doesn't know have the id on this machine.
 */
export class UnsentPrompts {
  readonly #store: ConversationKvStore;
  /** New chats that an earlier run has left with a text. */
  readonly #left: Promise<string[]>;

  constructor(store: ConversationKvStore) {
    this.#store = store;
    this.#left = store.get('unsentPrompts').then(
      (prompts) => Object.keys(prompts).filter((id) => prompts[id]?.isInNewChat),
      () => [],
    );
  }

  /** @param ids of one conversation, the cloud's first. */
  async keep(ids: Promise<readonly string[]>, prompt: UnsentPrompt): Promise<void> {
    // Whoever signs in next must not find it.
    const { session } = this.#store;
    const [key = '', ...others] = await ids;
    await this.#store.update(
      'unsentPrompts',
      ({ ...prompts }) => {
        for (const id of [key, ...others]) delete prompts[id];
        return prompt.text ? { ...prompts, [key]: prompt } : prompts;
      },
      session,
    );
  }

  /** For conversations that are gone. */
  async forget(ids: readonly string[]): Promise<void> {
    await this.#store.update('unsentPrompts', (prompts) => {
      return Object.fromEntries(Object.entries(prompts).filter(([id]) => !ids.includes(id)));
    });
  }

  async find(ids: readonly string[]): Promise<string> {
    const prompts = await this.#store.get('unsentPrompts');
    return ids.map((id) => prompts[id]?.text).find(Boolean) ?? '';
  }

  /** The latest one, once. */
  async takeLeftChat(): Promise<string | undefined> {
    const [left, prompts] = await Promise.all([this.#left, this.#store.get('unsentPrompts')]);
    for (let id = left.pop(); id !== undefined; id = left.pop()) if (prompts[id]) return id;
    return undefined;
  }
}
