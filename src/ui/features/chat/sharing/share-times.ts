import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { ValueType } from '#schemas/persistent-store.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';

const log = tagged('chat-sharing');

/** The cloud doesn't tell since when a chat is shared. This lies there, for all machines of the user. */
const objectKey = 'vesk_chat_share_times';

/** Since when whole chats are shared, by their ids in the cloud. Links that are older than this aren't known. */
export const shareTimesQuery = {
  queryKey: ['chat-share-times'],
  async queryFn(): Promise<ReadonlyMap<string, number>> {
    const object = await getp('hvk-api').grpc.persistentStore.getObject({ objectKey });
    return new Map(object?.values.map(({ key, value }) => [key, Number(value) || 0]));
  },
};

/** The link is there already, so that nothing fails without its time. */
export async function noteShareTime(chatId: string, isShared: boolean): Promise<void> {
  const value = { key: chatId, value: String(Date.now()), valueType: ValueType.NUMBER };
  try {
    await getp('hvk-api').grpc.persistentStore.putObject({
      objectKey,
      partialUpdate: true,
      ...(isShared ? { values: [value] } : { values: [], deleteValueKeys: [chatId] }),
    });
    await queryClient.invalidateQueries({ queryKey: shareTimesQuery.queryKey });
  } catch (error) {
    log.warnRemoteNoPii('The time of a shared link could not be kept', error);
  }
}
