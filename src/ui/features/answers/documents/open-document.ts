import type { Tagged } from '#api/records/tagged.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { backfillPreviewUrls } from '#ui/page/folders/folders.ts';

const log = tagged('answers');

/** Shows a document where it belongs: in its app or in the browser. The user hears of a failure. */
export async function openSourceDocument(document: OpenedDocument): Promise<void> {
  const { url: known, uuid, connectorInfo, fileTypeInfo } = document;
  if (!known) return;
  const { connectorType } = connectorInfo ?? {};
  try {
    const url = known.startsWith('/') && uuid ? await addressOfFile(uuid) : known;
    await getp('result-actions').openResult({
      url,
      ...(typeof connectorType === 'object' && { connectorInfo: { connectorType } }),
      ...(fileTypeInfo?.id && { fileTypeInfo: { id: fileTypeInfo.id } }),
    });
  } catch (error) {
    log.errorRemoteNoPii('A source did not open', error);
    showSnackbar({ title: t('control_center_missed_open_failed') });
  }
}

/** Files that were given to an agent have only a place in the cloud. */
async function addressOfFile(id: string): Promise<string> {
  const [file] = await backfillPreviewUrls([{ '.tag': 'file', id }]);
  if (!file?.preview_url) throw new Error('The file has no address');
  return file.preview_url;
}

/** A source of the assistant, or a result of the search. */
type OpenedDocument = Pick<SourceDocument, 'fileTypeInfo'> & {
  url?: string | null | undefined;
  uuid?: string | undefined;
  connectorInfo?: { connectorType?: string | number | Tagged<string> | undefined } | undefined;
};
