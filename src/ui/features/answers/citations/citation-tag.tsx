import { useContext } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { SourceTag } from '#ui/design/source-tag/source-tag.tsx';
import { DocumentIcon } from '../documents/document-icon.tsx';
import { openSourceDocument } from '../documents/open-document.ts';
import { CitedDocuments } from './cited-documents.ts';
import type { CitationMark } from './mark-citations.ts';

/** Names the sources of the words before it. */
export function CitationTag({ mark }: { mark: CitationMark }) {
  const { t } = useTranslation();
  const cited = useContext(CitedDocuments);
  const documents = mark.places.flatMap((place) => cited[place] ?? []);
  const [first] = documents;
  if (!first) return mark.wordBefore;
  const title =
    first.title || t('citation_source_fallback_title', { index: (mark.places[0] ?? 0) + 1 });
  return (
    <SourceTag
      withWordBefore={mark.wordBefore}
      withIcon={<DocumentIcon document={first} size={12} />}
      withCount={
        documents.length > 1 && t('citation_sources_count', { count: documents.length - 1 })
      }
      onClick={() => void openSourceDocument(first)}
    >
      {title}
    </SourceTag>
  );
}
