import { memo } from 'react';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { ResultConnectorIcon } from '#ui/features/results/entry.ts';
import * as styles from './document-chips.css.ts';
import { toLogoResult } from './shown-document.ts';

/** The logo of the app that a document comes from. */
export const DocumentIcon = memo(function DocumentIcon({
  document,
  size,
}: {
  document: SourceDocument;
  /** Pixels. */
  size: number;
}) {
  return (
    // Its name stands beside it.
    <span aria-hidden="true" className={styles.documentIcon}>
      <ResultConnectorIcon result={toLogoResult(document)} size={size} />
    </span>
  );
});
