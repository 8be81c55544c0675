import { setTimeout as wait } from 'node:timers/promises';
import type { Stack } from '#api/records/stack.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isStackPinned } from '#stack-model/stack.ts';
import { sortStacksByDefault } from '#stack-model/stack-order.ts';
import type { StackLoader } from './stack-loader.ts';

// What takes long, and goes on in the background until the loader is stopped.

const log = tagged('stacks-service');
/** Milliseconds between two lists of items. */
const itemsGapMs = 50;

/**
 * Loads stacks in batches: pinned ones first, then those that changed last. Batches that fail are
 * halved until it is clear which stacks can't be loaded: the next sync tries these again.
 */
export async function loadAllStacks(loader: StackLoader, found: readonly Stack[]): Promise<void> {
  log.debugLocal('loadAllStacksOneByOne start');
  let queue = sortForLoading(found);
  let failed: string[] = [];
  let size = buildSettings.stacksLoadBatchSize;
  for (let isFirst = true; queue.length > 0; isFirst = false) {
    if (!isFirst) await wait(buildSettings.stackRequestGapMs);
    if (loader.isStopped) {
      log.infoRemoteNoPii('loadAllStacksOneByOne aborted');
      return;
    }
    const batch = queue.slice(0, size);
    queue = queue.slice(size);
    try {
      await loader.query({ namespaceIds: batch });
    } catch (error) {
      log.warnRemoteNoPii(`Failed to load ${batch.length} stacks ${JSON.stringify(batch)}`, error);
      failed.push(...batch);
    }
    if (queue.length === 0 && failed.length > 0 && size > 1) {
      [queue, failed] = [failed, []];
      size = Math.floor(size / 2);
      log.infoRemoteNoPii(`Retrying load for ${queue.length} stacks with in batches of ${size}`);
    }
  }
}

/** Loads the items of all these stacks: the pinned ones' together, then one stack after the other. */
export async function loadAllItems(loader: StackLoader, all: readonly Stack[]): Promise<void> {
  const stacks = sortStacksByDefault(all);
  await Promise.all(idsOf(stacks.filter(isStackPinned)).map((id) => loader.listItems(id)));
  for (const id of idsOf(stacks.filter((stack) => !isStackPinned(stack)))) {
    await wait(itemsGapMs);
    if (loader.isStopped) return;
    try {
      await loader.listItems(id);
    } catch (error) {
      log.warnRemoteNoPii(`Failed to load stack items for ${id}`, error);
    }
  }
}

function sortForLoading(stacks: readonly Stack[]): string[] {
  const lastChange = ({ max_hlc_micros = 0 }: Stack) => max_hlc_micros;
  return idsOf(
    stacks.toSorted(
      (a, b) =>
        Number(isStackPinned(b)) - Number(isStackPinned(a)) || lastChange(b) - lastChange(a),
    ),
  );
}

function idsOf(stacks: readonly Stack[]): string[] {
  return stacks.flatMap(({ namespace_id }) => namespace_id ?? []);
}
