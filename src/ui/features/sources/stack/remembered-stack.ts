import { listOf, record, text } from '#api/readers/fields.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  forgetStackOfSource,
  recallStackOfSource,
  rememberStackOfSource,
} from '#ui/features/stacks/entry.ts';
import { readLocalStorageJson } from '#ui/page/settings/local-settings.ts';

const log = tagged('chat-sources-to-stack');

/** The stack that takes the sources of a conversation. */
export interface StackTarget {
  stackId: string;
  shareId?: string | undefined;
  /** The stack is known from an earlier run of the application, so that it may be gone. */
  isRemembered?: boolean;
}

export interface Remembered {
  target: StackTarget;
  savedIds: readonly string[];
}

/** Names a conversation as what a stack was made of. */
const sourceOf = (conversationId: string) => `chat-sources ${conversationId} `;
/** Where it stood before. */
const formerKeyOf = (conversationId: string) => `chatSourcesStack/${conversationId}`;

/** Has it on the disk, for the next run of the application. */
export async function remember(
  conversationId: string,
  { stackId, shareId = '' }: StackTarget,
  savedIds: readonly string[],
): Promise<void> {
  const note = JSON.stringify(savedIds);
  try {
    await rememberStackOfSource(sourceOf(conversationId), [stackId, shareId], note);
  } catch (error) {
    log.warnLocal('The stack of a conversation is not remembered', error);
  }
}

export async function recall(conversationId: string): Promise<Remembered | undefined> {
  try {
    const known = await recallStackOfSource(sourceOf(conversationId));
    if (!known) return recallFormer(conversationId);
    const [stackId = '', shareId] = known.ids;
    return {
      target: { stackId, shareId, isRemembered: true },
      savedIds: listOf(text)(JSON.parse(known.note)) ?? [],
    };
  } catch (error) {
    log.warnLocal('The stack of a conversation is unknown', error);
    return undefined;
  }
}

function recallFormer(conversationId: string): Remembered | undefined {
  const stored = record(readLocalStorageJson(formerKeyOf(conversationId)));
  const stackId = text(stored?.stackId);
  if (!stackId) return undefined;
  return {
    target: { stackId, shareId: text(stored?.shareId), isRemembered: true },
    savedIds: listOf(text)(stored?.savedResponseIds) ?? [],
  };
}

export async function forget(conversationId: string): Promise<void> {
  localStorage.removeItem(formerKeyOf(conversationId));
  try {
    await forgetStackOfSource(sourceOf(conversationId));
  } catch (error) {
    log.warnLocal('The former stack of a conversation is still remembered', error);
  }
}
