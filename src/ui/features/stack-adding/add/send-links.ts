import type { StackItem } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import {
  ensureErrorObject,
  reportLogOnlyError,
  reportNonFatalErrorSilently,
} from '#runtime/errors/report.ts';
import { sleep } from '#runtime/sleep.ts';
import { isShortcutItem } from '#stack-model/stack.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { isLostForGood } from '#ui/features/stacks/entry.ts';

/** How one link fared. */
export type SentLink =
  /** `isForGood` when the stack isn't the user's to change any more: another try is no use. */
  | { status: 'failure'; isForGood?: boolean }
  /** The cloud can't be reached: the stacks service has it, and sends it later. */
  | { status: 'kept' }
  /** Without an id where the cloud doesn't tell it: the next list of the items has it. */
  | { status: 'success'; serverId?: string | undefined; serverItem?: StackItem };

export interface LinksToSend {
  /** `namespace_id` of the stack. */
  namespaceId: string;
  /** `sharing_id` of the stack. When given, the routes that go by it are used. */
  shareId?: string | undefined;
  links: readonly NewStackLink[];
  /** Files and folders of the cloud storage, which have a route of their own. */
  files: readonly NewStackLink[];
  /** For each one as soon as it is known, in any order. Files are counted on after the links. */
  onResult: (position: number, result: SentLink) => void;
}

/** Most links in one request. */
const batchSize = 10;

/** Sends new links to the cloud, all batches at once. Answers how many weren't refused, and never fails. */
export async function sendLinks(request: LinksToSend): Promise<number> {
  const { namespaceId, shareId, links, files, onResult } = request;
  const failures = { links: new Failures(), files: new Failures() };
  const known = files.length > 0 ? await listKnownIds(namespaceId) : new Set<string>();

  async function sendBatch(start: number, batch: readonly NewStackLink[]): Promise<number> {
    let results: SentLink[];
    try {
      results = shareId
        ? await sendByShareId(shareId, batch)
        : await sendByNamespace(namespaceId, batch);
      const refused = results.filter(({ status }) => status === 'failure').length;
      if (refused > 0) failures.links.add(refused, new Error('Partial batch failure'));
    } catch (error) {
      const isForGood = isLostForGood(error);
      results = batch.map(() => ({ status: 'failure', isForGood }));
      failures.links.add(batch.length, ensureErrorObject(error));
    }
    return tell(start, results);
  }

  async function sendFiles(start: number, batch: readonly NewStackLink[]): Promise<number> {
    let results: SentLink[];
    try {
      const { isKept } = await getp('stacks').createKqzStackItemsBatch(namespaceId, [...batch]);
      results = batch.map(() => ({ status: isKept ? 'kept' : 'success' }));
    } catch (error) {
      const message = `createKqzStackItemsBatch failed (${batch.length} items), will verify`;
      const op = 'createKqzStackItemsBatch';
      reportLogOnlyError(ensureErrorObject(error), message, { op });
      results = await verifyFiles(
        namespaceId,
        batch,
        ({ url, id_3p }, item) =>
          !known.has(item.api_file_id ?? '') &&
          (item.url === url || (!!id_3p && item.id_3p === id_3p)),
      );
      if (isLostForGood(error)) {
        results = results.map((result) =>
          result.status === 'failure' ? { ...result, isForGood: true } : result,
        );
      }
      const missing = results.filter(({ status }) => status === 'failure').length;
      const reason = 'createKqzStackItemsBatch failed and items not confirmed';
      if (missing > 0) failures.files.add(missing, new Error(reason));
    }
    return tell(links.length + start, results);
  }

  function tell(start: number, results: readonly SentLink[]): number {
    for (const [index, result] of results.entries()) onResult(start + index, result);
    return results.filter(({ status }) => status !== 'failure').length;
  }

  const counts = await Promise.all([
    ...inBatches(links).map(([start, batch]) => sendBatch(start, batch)),
    ...inBatches(files).map(([start, batch]) => sendFiles(start, batch)),
  ]);
  failures.links.report('createStackItemsBatch', (count) => `Batch add had ${count} failure(s)`);
  failures.files.report(
    'createKqzStackItemsBatch',
    (count) => `KQZ batch add had ${count} failure(s)`,
  );
  return counts.reduce((sum, count) => sum + count, 0);
}

async function sendByShareId(stackId: string, batch: readonly NewStackLink[]): Promise<SentLink[]> {
  const created = await getp('stacks').createStackItemsV2({ stackId, items: [...batch] });
  return batch.map((_, index) => {
    const item = created[index];
    // One that was refused stands in its place, with another tag.
    if (!item || !isShortcutItem(item)) return { status: 'failure' };
    if (isTemporaryId(item.api_file_id)) return { status: 'kept' };
    return { status: 'success', serverId: item.api_file_id, serverItem: item };
  });
}

async function sendByNamespace(
  namespaceId: string,
  batch: readonly NewStackLink[],
): Promise<SentLink[]> {
  const options = { skipDelayedCacheRefresh: true };
  const answer = await getp('stacks').createStackItemsBatch(namespaceId, [...batch], options);
  return batch.map((_, index) => {
    const response = answer.item_results?.[index]?.response;
    if (response?.['.tag'] === 'create_item_error') return { status: 'failure' };
    if (isTemporaryId(response?.api_file_id)) return { status: 'kept' };
    return { status: 'success', serverId: response?.api_file_id };
  });
}

/** A request may fail as a whole when most of it is done: the list of the stack's items tells. */
async function verifyFiles(
  namespaceId: string,
  batch: readonly NewStackLink[],
  isSame: (link: NewStackLink, item: StackItem) => boolean,
): Promise<SentLink[]> {
  try {
    await sleep(buildSettings.stackItemsRefreshDelayMs);
    const { items } = await getp('stacks').listStackItems(namespaceId, true);
    const open = [...items];
    return batch.map((link) => {
      const index = open.findIndex((item) => isSame(link, item));
      if (index < 0) return { status: 'failure' };
      // Each one stands for one link, also when one was added twice.
      const [item] = open.splice(index, 1);
      return { status: 'success', serverId: item?.api_file_id };
    });
  } catch (error) {
    const message = 'KQZ post-failure verification failed';
    reportLogOnlyError(ensureErrorObject(error), message, { op: 'kqzVerify' });
    return batch.map(() => ({ status: 'failure' }));
  }
}

/** What is in the stack already was not added by this. */
async function listKnownIds(namespaceId: string): Promise<Set<string>> {
  try {
    const { items } = await getp('stacks').listStackItems(namespaceId);
    return new Set(items.map(({ api_file_id = '' }) => api_file_id));
  } catch (error) {
    const message = 'Failed to prime stack items cache before batch add';
    reportLogOnlyError(ensureErrorObject(error), message, { op: 'addItemsToStackBatch' });
    return new Set();
  }
}

function inBatches(links: readonly NewStackLink[]): [start: number, NewStackLink[]][] {
  return Array.from({ length: Math.ceil(links.length / batchSize) }, (_, index) => {
    const start = index * batchSize;
    return [start, links.slice(start, start + batchSize)];
  });
}

class Failures {
  #count = 0;
  #first: Error | undefined;

  add(count: number, error: Error): void {
    this.#count += count;
    this.#first ??= error;
  }

  report(api: string, message: (count: number) => string): void {
    if (this.#first) reportNonFatalErrorSilently(this.#first, message(this.#count), { api });
  }
}
