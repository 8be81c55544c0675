import { getp } from '#mesh/services.ts';
import type { AssistAccess, AssistUserDataType } from './list-assist-user-data.ts';
import type { AssistRecord } from './records.ts';

/**
 * Keeps an item in the cloud. One that has a key there is replaced.
 *
 * @returns its key.
 */
export async function saveAssistUserData(
  type: AssistUserDataType,
  item: Pick<AssistRecord, 'id' | 'dataId'>,
  access?: AssistAccess,
): Promise<string | undefined> {
  const { data_id } = await getp('hvk-api').callApiV2('contextEngineAssistApiSaveUserData', {
    data_item: {
      user_data_type: type,
      user_data_key: item.id,
      user_data: JSON.stringify(item),
    },
    ...(item.dataId && { data_id: item.dataId }),
    ...(access && { access_type: { '.tag': access } }),
  });
  return data_id;
}
