import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  type AssistAccess,
  type AssistUserDataType,
  listAssistUserData,
  type ParseAssistUserData,
} from './list-assist-user-data.ts';
import type { AssistRecord } from './records.ts';
import { saveAssistUserData } from './save-assist-user-data.ts';
import type { CloudCopies } from './synced-records.ts';

const log = tagged('compose-service');
const cloud = getp('hvk-api');

interface CloudRecordsOptions<Item> {
  type: AssistUserDataType;
  /** Name of the records in the log. */
  name: string;
  parse: ParseAssistUserData<Item>;
  /** Whose records there are. Those listed last win where both have one. */
  access: readonly AssistAccess[];
  /** The access to a record that is saved. Without it, the cloud takes it for the user's own. */
  getAccess?: (item: Item) => AssistAccess;
}

/** The cloud's copies of one kind of record. Its refusals reach the caller. */
export function createCloudRecords<Item extends AssistRecord>({
  type,
  name,
  parse,
  access,
  getAccess,
}: CloudRecordsOptions<Item>): CloudCopies<Item> {
  return {
    async list() {
      const keys = new Set<string>();
      const noteKey: ParseAssistUserData<Item> = (entry, whose) => {
        keys.add(entry.key);
        return parse(entry, whose);
      };
      const lists = await Promise.all(
        access.map((whose) => listAssistUserData(type, noteKey, whose)),
      );
      return { items: lists.flat(), keys };
    },
    async save(item) {
      const dataId = await saveAssistUserData(type, item, getAccess?.(item));
      log.infoRemoteNoPii(`saved ${name}`, item.id);
      return dataId ? { ...item, dataId } : item;
    },
    async delete({ id, dataId }) {
      if (!dataId) return;
      await cloud.callApiV2('contextEngineAssistApiDeleteUserData', { data_id: dataId });
      log.infoRemoteNoPii(`deleted ${name}`, id);
    },
  };
}
