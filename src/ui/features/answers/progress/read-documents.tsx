import type { SourceDocument } from '#chat-model/source-document.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ContentList } from '#ui/design/content-list/content-list.tsx';
import { DocumentIcon } from '../documents/document-icon.tsx';
import { openSourceDocument } from '../documents/open-document.ts';

/** What the assistant has looked into for an answer, also where it says nothing of that. */
export function ReadDocuments({ documents }: { documents: readonly SourceDocument[] }) {
  const { t } = useTranslation();
  // Several steps work with the same ones.
  const byUrl = new Map(documents.map((document) => [document.url ?? '', document]));
  byUrl.delete('');
  const items = Array.from(byUrl, ([url, document]) => ({
    url,
    title: document.title || url,
    icon: <DocumentIcon document={document} size={16} />,
    metadata: document.connectorInfo?.displayName,
  }));
  return (
    <ContentList
      variant="slim"
      items={items}
      expandLabel={t('show_more')}
      collapseLabel={t('see_less')}
      onItemClick={(event, { url }) => {
        event.preventDefault();
        const document = byUrl.get(url);
        if (document) void openSourceDocument(document);
      }}
    />
  );
}
