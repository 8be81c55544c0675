import type { SourceDocument } from '#chat-model/source-document.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import * as styles from './document-chips.css.ts';
import { DocumentIcon } from './document-icon.tsx';
import { openSourceDocument } from './open-document.ts';

/** What a message has taken along. */
export function DocumentChips({ documents }: { documents: readonly SourceDocument[] }) {
  const { t } = useTranslation();
  if (documents.length === 0) return null;
  return (
    <div className={styles.chips}>
      {documents.map((document, index) => (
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
    </div>
  );
}
