import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { sleep } from '#runtime/sleep.ts';

const log = tagged('compose-service/apiDataLoader');
const cloud = getp('hvk-api');
/** Milliseconds. */
const pageIntervalMs = 250;

/** What the assistant keeps for its users in the cloud. */
export type AssistUserDataType =
  'sessions' | 'voices' | 'templates' | 'workflow-agents' | 'assist-actions';

/** Whether an item is the user's alone or shared with the team. */
export type AssistAccess = 'individual' | 'team';

export interface AssistUserDataEntry {
  /** The id that the cloud gave it. */
  key: string;
  /** JSON. */
  data: string;
  /** Higher is newer. */
  rev?: string | number | undefined;
  is_owned?: boolean | undefined;
}

/** Gives nothing for an item that can't be used; may fail for one that isn't JSON. */
export type ParseAssistUserData<Item> = (
  entry: AssistUserDataEntry,
  access: AssistAccess,
) => Item | undefined;

/** Everything of one type. Fails as a whole when the cloud doesn't answer a page. */
export async function listAssistUserData<Item>(
  type: AssistUserDataType,
  parse: ParseAssistUserData<Item>,
  access: AssistAccess = 'individual',
): Promise<Item[]> {
  const found: Item[] = [];
  let cursor = '';
  for (;;) {
    log.infoRemoteNoPii('Fetching next page...');
    const page = await cloud.callApiV2('contextEngineAssistApiListUserData', {
      user_data_type: type,
      cursor,
      access_type: { '.tag': access },
    });
    for (const [key, { user_data: data, rev, is_owned }] of Object.entries(page.items ?? {})) {
      const item = data ? tryParse(parse, { key, data, rev, is_owned }, access) : undefined;
      if (item !== undefined) found.push(item);
    }
    cursor = page.cursor ?? '';
    if (!cursor) break;
    await sleep(pageIntervalMs);
  }
  log.infoRemoteNoPii('Done fetching all pages', { type, count: found.length });
  return found;
}

/** One broken item must not keep all others from the user. */
function tryParse<Item>(
  parse: ParseAssistUserData<Item>,
  entry: AssistUserDataEntry,
  access: AssistAccess,
): Item | undefined {
  try {
    return parse(entry, access);
  } catch (error) {
    log.errorLocal(`Skipped an item that can't be read: ${entry.key}`, error);
    return undefined;
  }
}
