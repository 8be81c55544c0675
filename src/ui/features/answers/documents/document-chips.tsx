/*
 * Shows documents as a wrapping row of chips and folds a longer list behind one more chip. Those
 * with a URL open their document on a click, the others are plain labels. Once unfolded, the list
 * stays so until the component is unmounted.
 */
import { useState } from 'react';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import * as styles from './document-chips.css.ts';
import { DocumentIcon } from './document-icon.tsx';
import { openSourceDocument } from './open-document.ts';

/** A chat about a stack takes all of its items along. */
const mostShown = 4;

/** What a message has taken along. */
export function DocumentChips({ documents }: { documents: readonly SourceDocument[] }) {
  const { t } = useTranslation();
  const [isWhole, setIsWhole] = useState(false);
  if (documents.length === 0) return null;
  // Up to 4 documents all show. From 5 on only 2 do, so the last chip stands for at least 3: of 5
  // documents, 2 are shown and 3 hidden.
  const shown = isWhole || documents.length <= mostShown ? documents : documents.slice(0, 2);
  const hidden = documents.length - shown.length;
  // The key falls back from the uuid to the URL and then to the place, since the first two may be
  // missing or empty.
  return (
    <div className={styles.chips}>
      {shown.map((document, index) => (
        <Chip
          key={document.uuid || document.url || index}
          size="medium"
          className={styles.chip}
          {...(document.url && { onClick: () => void openSourceDocument(document) })}
        >
          <Chip.Accessory className={styles.icon}>
            <DocumentIcon document={document} size={16} />
          </Chip.Accessory>
          <Chip.Content>
            {document.title || t('citation_source_fallback_title', { index: index + 1 })}
          </Chip.Content>
        </Chip>
      ))}
      {hidden > 0 && (
        <Chip size="medium" className={styles.chip} onClick={() => setIsWhole(true)}>
          <Chip.Content>{t('stack_more_sources', { count: hidden })}</Chip.Content>
        </Chip>
      )}
    </div>
  );
}
