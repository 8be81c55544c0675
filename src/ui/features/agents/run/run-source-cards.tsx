/*
 * Lists an agent's source documents as cards that open them. It holds no state: documents come
 * from the caller, those with nothing to show are dropped, and a press hands the whole document to
 * the opener of the answers feature. A document without an address is still listed, but its button
 * is disabled.
 */
import type { SourceDocument } from '#chat-model/source-document.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { DocumentIcon, openSourceDocument } from '#ui/features/answers/entry.ts';
import * as styles from './run-cards.css.ts';

/** The documents that the agent knows. */
export function AgentRunSourceCards({ documents }: { documents: readonly SourceDocument[] }) {
  const { t } = useTranslation();
  // A title or an address is enough, since the address stands in for a missing title. With
  // neither, the card would have no text.
  const named = documents.filter(({ title, url }) => title || url);
  // Checked after the filter, so a list of nameless documents doesn't leave a heading over
  // nothing.
  if (named.length === 0) return null;
  return (
    <section className={styles.section} aria-label={t('agent_run_sources_heading')}>
      <h3 className={styles.heading}>{t('agent_run_sources_heading')}</h3>
      <ul className={styles.list}>
        {named.map((document, index) => (
          <li key={document.uuid || index} className={styles.card}>
            <StylelessButton
              role="link"
              className={styles.link}
              disabled={!document.url}
              onClick={() => void openSourceDocument(document)}
            >
              <span className={styles.title}>{document.title || document.url}</span>
              <span className={styles.place}>
                <DocumentIcon document={document} size={14} />
                {document.connectorInfo?.displayName}
              </span>
            </StylelessButton>
          </li>
        ))}
      </ul>
    </section>
  );
}
