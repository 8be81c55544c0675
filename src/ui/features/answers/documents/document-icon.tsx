import { memo } from 'react';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { ResultConnectorIcon } from '#ui/features/results/entry.ts';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import * as styles from './document-chips.css.ts';
import { toLogoResult } from './shown-document.ts';

/** The logo of the app that a document comes from; the kind of a file that the user has brought. */
export const DocumentIcon = memo(function DocumentIcon({
  document,
  size,
}: {
  document: SourceDocument;
  /** Pixels. */
  size: number;
}) {
  const { connectorInfo, title = '', url } = document;
  const isOwnFile = !connectorInfo && !url && fileExtension(title) !== '';
  return (
    // Its name stands beside it.
    <span aria-hidden="true" className={styles.documentIcon}>
      {isOwnFile ? (
        <FileExtensionIcon extension={fileExtension(title)} size={size} />
      ) : (
        <ResultConnectorIcon result={toLogoResult(document)} size={size} />
      )}
    </span>
  );
});
