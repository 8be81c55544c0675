import { memo } from 'react';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { getConnectorRegistryEntry } from '#ui/features/connectors/entry.ts';
import { ResultConnectorIcon, type ResultLogoProps } from '#ui/features/results/entry.ts';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import * as styles from './document-chips.css.ts';
import { toLogoResult } from './shown-document.ts';

interface DocumentIconProps {
  document: SourceDocument;
  /** In pixels. */
  size: number;
}

/** The logo of the app that a document comes from, else the sign of its site, else its kind of file. */
export const DocumentIcon = memo(function DocumentIcon(props: DocumentIconProps) {
  return (
    // The document's name stands beside the icon.
    <span aria-hidden="true" className={styles.documentIcon}>
      <Icon {...props} />
    </span>
  );
});

function Icon({ document, size }: DocumentIconProps) {
  const { title = '', url } = document;
  const result = toLogoResult(document);
  if (hasLogo(result)) return <ResultConnectorIcon result={result} size={size} />;
  if (url) return <LinkFavicon url={url} size={size} />;
  return <FileExtensionIcon extension={fileExtension(title)} size={size} />;
}

/** Answers also name apps of which nothing is known. */
function hasLogo({ connectorInfo }: ResultLogoProps['result']): boolean {
  const { connectorName = '', connectorIconUrl, icon } = connectorInfo ?? {};
  return Boolean(
    getConnectorRegistryEntry(connectorName) !== getConnectorRegistryEntry('') ||
      connectorIconUrl ||
      icon?.lightUrl ||
      icon?.darkUrl,
  );
}
