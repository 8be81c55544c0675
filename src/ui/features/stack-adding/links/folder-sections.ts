import { getp } from '#mesh/services.ts';
import {
  ensureErrorObject,
  reportLogOnlyError,
  reportNonFatalErrorSilently,
} from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { sleep } from '#runtime/sleep.ts';

const log = tagged('folder-unfurling');

const mostListings = 4;
/** Milliseconds between two of them: the first wait, and the longest. */
const [firstWaitMs, longestWaitMs] = [1000, 3000];

/**
 * Makes a section of each shared folder, which follows the folder from then on, and waits a while for
 * what is in it. Answers how many were made.
 */
export async function addFolderSections(
  stack: { namespaceId: string; shareId: string },
  urls: readonly string[],
): Promise<{ added: number; failed: number }> {
  /** How many items the cloud puts into the new sections, by section. */
  const expected = new Map<string, number>();
  const errors: Error[] = [];
  // One after the other: each changes the list of sections.
  for (const folder_url of urls) {
    try {
      const argument = { stack_id: stack.shareId, folder_url };
      const answer = await getp('hvk-api').callApiV2('stacksAddFolderSection', argument);
      expected.set(answer.section?.id ?? '', answer.expected_item_count ?? 0);
    } catch (error) {
      errors.push(ensureErrorObject(error));
    }
  }
  const [firstError] = errors;
  if (firstError) {
    const message = 'addFolderSectionBatch partial failure';
    reportNonFatalErrorSilently(firstError, message, { api: 'addFolderSection' });
  }
  if (expected.size > 0) await refresh(stack.namespaceId, expected);
  return { added: expected.size, failed: errors.length };
}

async function refresh(namespaceId: string, expected: ReadonlyMap<string, number>): Promise<void> {
  try {
    await getp('stacks').queryStacks({ namespaceIds: [namespaceId] });
    await waitForFolderSectionItems(namespaceId, expected);
  } catch (error) {
    const message = 'Post-addFolderSection refresh failed';
    reportLogOnlyError(ensureErrorObject(error), message, { op: 'folderSectionRefresh' });
  }
}

/** Lists the items until all are there. The cloud may need longer: then the next notice brings them. */
async function waitForFolderSectionItems(
  namespaceId: string,
  expected: ReadonlyMap<string, number>,
): Promise<void> {
  let failure: unknown;
  let waitMs = firstWaitMs;
  for (let attempt = 1; attempt <= mostListings; attempt++) {
    try {
      const { items } = await getp('stacks').listStackItems(namespaceId, true);
      failure = undefined;
      const counts = Map.groupBy(items, ({ parent_section_id }) => parent_section_id ?? '');
      if ([...expected].every(([id, count]) => (counts.get(id)?.length ?? 0) >= count)) return;
    } catch (error) {
      failure = error;
    }
    if (attempt === mostListings) break;
    const progress = `attempt ${attempt}/${mostListings}`;
    log.debugLocal(`Folder section items not yet synced (${progress}), retrying in ${waitMs}ms`);
    await sleep(waitMs);
    waitMs = Math.min(waitMs * 2, longestWaitMs);
  }
  if (failure) throw failure;
}
