/*
 * Keeps one suggested description per share id in a key-value namespace, together with a count of
 * how many were made in the current window. Reads and commits share one queue, so the steps of a
 * commit aren't mixed with those of another on the same instance. Window and text run out
 * separately: the text can expire while the count still blocks, and a new window doesn't remove a
 * text.
 */
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import type { StackDescriptionSuggestionState } from './contract.ts';

/** Times are milliseconds since the epoch. */
interface StoredSuggestion {
  text: string;
  /** Since the window began in which only so many are made. */
  generationCount: number;
  /**
   * Set by the first commit of a window and carried over by later ones, so the window doesn't
   * slide.
   */
  generationCountResetAtMs: number;
  expiresAtMs: number;
}

/** Descriptions that the assistant has written for stacks: the user may ask for a few each day. */
export class DescriptionSuggestions {
  readonly #namespace: KvNamespace;
  readonly #queue = new SerialQueue();

  constructor(namespace: KvNamespace) {
    this.#namespace = namespace;
  }

  read(shareId: string): Promise<StackDescriptionSuggestionState> {
    return this.#queue.add(async () => describe(await this.#find(shareId)));
  }

  /** Keeps the old suggestion when there were too many. */
  async commit(shareId: string, text: string): Promise<StackDescriptionSuggestionState> {
    if (!shareId) throw new Error('Cannot commit stack description suggestion without a sharingId');
    if (!text) throw new Error('Cannot commit stack description suggestion without a text');
    return this.#queue.add(async () => {
      const before = await this.#find(shareId);
      // Checked inside the queue, so two commits can't both take the last place. A refused one
      // writes nothing and doesn't prolong the old text.
      if (before && !mayGenerate(before)) return describe(before);
      const { stackDescriptionWindowMs, stackDescriptionLifetimeMs } = buildSettings;
      const now = Date.now();
      // A window that ends exactly now is over. With a count of 2 and a reset at 1000, a commit at
      // 999 stores 3, but one at 1000 stores 1 and a new reset time.
      const window = before && before.generationCountResetAtMs > now ? before : undefined;
      const suggestion: StoredSuggestion = {
        text,
        generationCount: (window?.generationCount ?? 0) + 1,
        generationCountResetAtMs:
          window?.generationCountResetAtMs ?? now + stackDescriptionWindowMs,
        expiresAtMs: now + stackDescriptionLifetimeMs,
      };
      await this.#namespace.set(keyOf(shareId), suggestion);
      return describe(suggestion);
    });
  }

  async #find(shareId: string): Promise<StoredSuggestion | undefined> {
    const stored = await this.#namespace.get(keyOf(shareId));
    return isSuggestion(stored) ? stored : undefined;
  }
}

const keyOf = (shareId: string) => `description/${shareId}`;

/**
 * A stored value of another shape counts as nothing stored, so the count begins anew.
 */
function isSuggestion(value: unknown): value is StoredSuggestion {
  return (
    isRecord(value) &&
    typeof value.text === 'string' &&
    typeof value.generationCount === 'number' &&
    typeof value.generationCountResetAtMs === 'number' &&
    typeof value.expiresAtMs === 'number'
  );
}

function mayGenerate({ generationCount, generationCountResetAtMs }: StoredSuggestion): boolean {
  return (
    generationCountResetAtMs <= Date.now() || generationCount < buildSettings.stackDescriptionLimit
  );
}

/**
 * An expired text is left out but its record still decides `canRegenerate`. The cooldown end is
 * given only while a commit would be refused.
 */
function describe(suggestion: StoredSuggestion | undefined): StackDescriptionSuggestionState {
  if (!suggestion) return { canRegenerate: true };
  const { text, expiresAtMs, generationCountResetAtMs } = suggestion;
  const canRegenerate = mayGenerate(suggestion);
  return {
    ...(expiresAtMs > Date.now() && { text }),
    canRegenerate,
    ...(!canRegenerate && { regenerationCooldownExpiresAt: generationCountResetAtMs }),
  };
}
