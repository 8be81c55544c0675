/*
 * Draws the documents an answer rests on as a row of cards, of which the first few stand there
 * until the user asks for more. The list holds the one switch between few and all, and each card
 * gets callbacks already bound to its document. A card's first view and its click go to analytics
 * through the same reporter, and a click then opens the document.
 */
import { memo, useRef, useState } from 'react';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { showRest } from '#ui/design/element/show-rest.ts';
import { resultLaunchEvent, resultShownEvent, useFirstView } from '#ui/features/results/entry.ts';
import * as styles from '../messages/message-list.css.ts';
import { DocumentIcon } from './document-icon.tsx';
import { openSourceDocument } from './open-document.ts';
import { tellAge } from './shown-document.ts';
import { WithSourceActions } from './source-card-actions.tsx';
import { useSourceEvents } from './use-source-events.ts';

/** How many stand there before the user asks for the rest. */
const firstCount = 3;

/** What an answer draws on, below it. */
export const SourceCards = memo(function SourceCards({
  documents,
}: {
  documents: readonly SourceDocument[];
}) {
  const { t } = useTranslation();
  const [showsAll, setShowsAll] = useState(false);
  const report = useSourceEvents(documents, 'llm_refs');
  // This check stands below the hooks because React needs them called in the same order on every
  // render, also when the list is empty.
  if (documents.length === 0) return null;
  const shown = showsAll ? documents : documents.slice(0, firstCount);
  // With five documents, three are shown and this is 2. Once all are shown it is 0, which takes
  // the button away; the same holds for three or fewer from the start.
  const hiddenCount = documents.length - shown.length;
  return (
    <div className={styles.sources} data-shows-all={showsAll}>
      {shown.map((document, index) => (
        <SourceCard
          key={document.uuid || document.url || index}
          document={document}
          fallbackTitle={t('citation_source_fallback_title', { index: index + 1 })}
          onFirstView={() => report(resultShownEvent, document)}
          onOpen={() => {
            // The launch is reported first and the opening isn't awaited: openSourceDocument
            // catches a failed opening itself and tells the user, so the report stands either way.
            report(resultLaunchEvent, document);
            void openSourceDocument(document);
          }}
        />
      ))}
      {hiddenCount > 0 && (
        <StylelessButton
          className={styles.moreSources}
          aria-label={t('plus_num_more', { count: hiddenCount })}
          onClick={({ currentTarget }) => showRest(currentTarget, () => setShowsAll(true))}
        >
          {t('citation_sources_count', { count: hiddenCount })}
        </StylelessButton>
      )}
    </div>
  );
});

interface SourceCardProps {
  document: SourceDocument;
  fallbackTitle: string;
  onFirstView: () => void;
  onOpen: () => void;
}

function SourceCard({ document, fallbackTitle, onFirstView, onOpen }: SourceCardProps) {
  const ref = useRef<HTMLButtonElement>(null);
  useFirstView(ref, onFirstView);
  const { title, connectorInfo } = document;
  // The age is empty for meetings and where no date is known; the second line then falls back to
  // the name of the connector.
  const age = tellAge(document, { abbreviateTime: true });
  return (
    <WithSourceActions source={document}>
      <StylelessButton
        ref={ref}
        className={styles.source}
        disabled={!document.url}
        onClick={onOpen}
      >
        <DocumentIcon document={document} size={20} />
        <span className={styles.sourceTexts}>
          <span className={styles.sourceName}>{title || fallbackTitle}</span>
          <span className={styles.sourceMeta}>{age || connectorInfo?.displayName}</span>
        </span>
      </StylelessButton>
    </WithSourceActions>
  );
}
