import type { ChatSource } from '#chat-model/chat-source.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { getAttachmentSwitches, processAttachmentFile } from '#ui/features/attachments/entry.ts';
import { isDesktopLocalFileResult } from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';

const log = tagged('search-results-page');

/**
 * The results as the assistant reads them. The cloud doesn't know the files of this machine: they bring their
 * text. The user is told of those that can't be read, which are left out.
 */
export async function toChatSources(results: readonly PageResult[]): Promise<ChatSource[]> {
  const sources = await Promise.all(
    results.map((result) =>
      isDesktopLocalFileResult(result)
        ? readLocalFile(result)
        : ({ type: 'tessel_search_result', searchResult: toChatResult(result) } as const),
    ),
  );
  const readable = sources.filter((source) => source !== undefined);
  if (readable.length < sources.length) {
    showSnackbar({ title: t('compose_source_content_load_error') });
  }
  return readable;
}

async function readLocalFile({ title, url }: PageResult): Promise<ChatSource | undefined> {
  try {
    const content = atob(await getp('local-file-settings').readFileContentFromDisk(url ?? ''));
    const bytes = new Uint8Array(content.length);
    for (let place = 0; place < bytes.length; place += 1) bytes[place] = content.charCodeAt(place);
    const outcome = await processAttachmentFile(
      new File([bytes], title),
      await getAttachmentSwitches(),
    );
    if (outcome && !outcome.error) return outcome.source;
  } catch (error) {
    log.warnLocal('A file of this machine could not be read', error);
  }
  return undefined;
}

/** Without what only this page says of it. */
function toChatResult(result: PageResult) {
  const { score: _, logicalType, ...searchResult } = result;
  return { ...searchResult, ...(logicalType && { logicalType }) };
}
