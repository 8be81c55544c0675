import type { ConversationMessage, ShareSettings } from '#chat-model/conversation.ts';
import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { ValueType } from '#schemas/persistent-store.ts';
import type { PutObjectArgument } from '#services/persistent-store/contract.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';

/** An answer that has a link of its own. */
export interface SharedAnswer {
  messageId: string;
  /** How it begins. */
  title: string;
  shareSettings: ShareSettings;
  /** Since when it is shared. */
  since: Date;
}

/**
 * The cloud lists the chats that are shared, but not the single answers: without this list, nobody could end
 * their links. It lies in the cloud, for all machines of the user.
 */
const objectKey = 'vesk_shared_answers';

/** UTF-16 code units. */
const longestTitle = 80;

export const sharedAnswersQuery = {
  queryKey: ['shared-answers'],
  async queryFn(): Promise<SharedAnswer[]> {
    const object = await getp('hvk-api').grpc.persistentStore.getObject({ objectKey });
    return (object?.values ?? [])
      .flatMap(({ key, value }) => readAnswer(key, value) ?? [])
      .toSorted((one, other) => other.since.getTime() - one.since.getTime());
  },
};

export function titleOfAnswer({ messageType }: ConversationMessage): string {
  const text = messageType.case === 'assistantMessage' ? messageType.value.text : '';
  return markdownToPlainText(text).slice(0, longestTitle);
}

export async function noteSharedAnswer(
  messageId: string,
  title: string,
  { audience, sharingToken }: ShareSettings,
  since: Date,
): Promise<void> {
  const value = JSON.stringify({ title, audience, sharingToken, sharedMs: since.getTime() });
  await change({ values: [{ key: messageId, value, valueType: ValueType.JSON }] });
}

export function forgetSharedAnswer(messageId: string): Promise<void> {
  return change({ values: [], deleteValueKeys: [messageId] });
}

async function change(
  update: Pick<PutObjectArgument, 'values' | 'deleteValueKeys'>,
): Promise<void> {
  const argument = { objectKey, partialUpdate: true, ...update };
  await getp('hvk-api').grpc.persistentStore.putObject(argument);
  void queryClient.invalidateQueries({ queryKey: sharedAnswersQuery.queryKey });
}

/** Another version may have written it. */
function readAnswer(messageId: string, text: string): SharedAnswer | undefined {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    return undefined;
  }
  if (!isRecord(value)) return undefined;
  const { title, audience, sharingToken, sharedMs } = value;
  return {
    messageId,
    title: String(title ?? ''),
    shareSettings: {
      // Rather too many people than too few: the user decides by it whether to end the link.
      audience: audience === 'team_only' ? audience : 'public',
      ...(typeof sharingToken === 'string' && { sharingToken }),
    },
    since: new Date(Number(sharedMs) || 0),
  };
}
