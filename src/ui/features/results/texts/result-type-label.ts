import { t } from '#i18n/i18n.ts';
import { getResultConnectorDisplayName } from '#ui/features/connectors/entry.ts';
import type { ShownResult } from '../shown-result.ts';

/** Where a result comes from, as people say it: "Google Docs" rather than "Google Drive". */
export function getResultTypeLabel(result: ShownResult): string {
  switch (result.fileTypeInfo?.id) {
    case 'google_doc':
      return t('google_docs');
    case 'google_sheet':
      return t('google_sheets');
    case 'google_slide':
      return t('google_slides');
    default:
      return getResultConnectorDisplayName(result);
  }
}
