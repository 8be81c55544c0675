import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  type AssistAccess,
  type AssistUserDataType,
  listAssistUserData,
  type ParseAssistUserData,
} from '#services/assist-data/list-assist-user-data.ts';
import type { AssistRecord } from '#services/assist-data/records.ts';
import { saveAssistUserData } from '#services/assist-data/save-assist-user-data.ts';

const log = tagged('compose-service');
const cloud = getp('hvk-api');

/** The cloud's copies of one kind of record. Its refusals reach the caller. */
export function createCloudRecords<Item extends AssistRecord>(
  type: AssistUserDataType,
  /** For the log. */
  name: string,
  parse: ParseAssistUserData<Item>,
) {
  const list = (access: AssistAccess) => listAssistUserData(type, parse, access);
  return {
    list,
    /** The team's first. */
    async listShared(): Promise<Item[]> {
      const [shared, own] = await Promise.all([list('team'), list('individual')]);
      return [...shared, ...own];
    },
    /** Gives the record as it was, with its key in the cloud. */
    async save(item: Item, access?: AssistAccess): Promise<Item> {
      const dataId = await saveAssistUserData(type, item, access);
      void log.infoRemoteNoPii(`saved ${name}`, item.id);
      return dataId ? { ...item, dataId } : item;
    },
    async delete({ id, dataId }: Item): Promise<void> {
      if (!dataId) return;
      await cloud.callApiV2('contextEngineAssistApiDeleteUserData', { data_id: dataId });
      void log.infoRemoteNoPii(`deleted ${name}`, id);
    },
  };
}
