import { listOf, record, text } from '#api/readers/fields.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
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

/**
 * What the records of a conversation begin with. The stack's ids follow: in a record's name they become those that
 * the cloud gives a new stack, also while no window is open.
 */
const beginningOf = (conversationId: string) => `chat-sources ${conversationId} `;
/** Where it stood before. */
const formerKeyOf = (conversationId: string) => `chatSourcesStack/${conversationId}`;

/** Has it on the disk, for the next run of the application. */
export async function remember(
  conversationId: string,
  { stackId, shareId = '' }: StackTarget,
  savedIds: readonly string[],
): Promise<void> {
  const name = `${beginningOf(conversationId)}${stackId} ${shareId}`;
  try {
    await getp('unsent-texts').keepText(name, { written: JSON.stringify(savedIds), sent: '' });
  } catch (error) {
    log.warnLocal('The stack of a conversation is not remembered', error);
  }
}

export async function recall(conversationId: string): Promise<Remembered | undefined> {
  const beginning = beginningOf(conversationId);
  try {
    const [known] = await getp('unsent-texts').findTexts(beginning);
    if (!known) return recallFormer(conversationId);
    const [stackId = '', shareId] = known.fieldId.slice(beginning.length).split(' ');
    return {
      target: { stackId, shareId, isRemembered: true },
      savedIds: listOf(text)(JSON.parse(known.written)) ?? [],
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
  const texts = getp('unsent-texts');
  try {
    for (const { fieldId } of await texts.findTexts(beginningOf(conversationId))) {
      await texts.keepText(fieldId, { written: '', sent: '' });
    }
  } catch (error) {
    log.warnLocal('The former stack of a conversation is still remembered', error);
  }
}
