/*
 * Shows one source at a time in a popover: its name, a line of facts, the passage that fits the
 * claim, and a pager when there are several. The card keeps no state. Its parent owns which source
 * is current and whether the card is open, and hears of changes through callbacks. The pointer
 * handlers go to the popover's content, so the parent can tell when the pointer has reached the
 * card.
 */
import type { SourceDocument } from '#chat-model/source-document.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronLeft, ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { DocumentIcon } from '../documents/document-icon.tsx';
import { tellAge } from '../documents/shown-document.ts';
import * as styles from './citation-card.css.ts';
import { findCitedPassage, findCitedTime, formatMoment } from './cited-passage.ts';

export interface CitationCardProps {
  anchor: Element | null;
  documents: readonly SourceDocument[];
  /**
   * Keys of the whole mark, not just of the current document. Those that name no passage of the
   * document are passed over in the search for a moment.
   */
  keys: readonly string[];
  /** The words that cite them. */
  claim: string;
  /** Which of the citations is shown. */
  current: number;
  /**
   * Gets an index that has already been wrapped around the ends of the list.
   */
  onChange: (current: number) => void;
  onOpen: () => void;
  onClose: () => void;
  onPointerEnter: () => void;
  onPointerLeave: () => void;
}

/** What the sources of a sentence say, one at a time. */
export function CitationCard({
  anchor,
  documents,
  keys,
  claim,
  current,
  onChange,
  onOpen,
  onClose,
  ...pointer
}: CitationCardProps) {
  const { t } = useTranslation();
  // An index past the end of the list, or an empty list, draws nothing.
  const document = documents[current];
  if (!document) return null;
  const { title, connectorInfo } = document;
  // A cited moment of a recording goes first, then a highlight, then the part of the body that
  // shares most words with the claim. Without a passage the quote is left out.
  const passage = findCitedPassage(document, keys, claim);
  const time = findCitedTime(document, keys);
  // An empty title falls back too, not only a missing one. The index counts from 0, so the first
  // source is called 1.
  const name = title || t('citation_source_fallback_title', { index: current + 1 });
  // Facts that are missing are filtered out before the rest is joined. The time is compared with
  // undefined because 0 is a real moment, the start of a recording.
  const facts = [
    connectorInfo?.displayName,
    tellAge(document),
    time !== undefined && formatMoment(time),
  ];
  const count = documents.length;
  // The popover is asked neither to take the focus nor to lock scrolling, so the reader can go on
  // in the answer while it is open. In the pager, adding the count before the remainder avoids a
  // negative index: with 3 sources, the one before 0 is (0 + 3 - 1) % 3 = 2, and the one after 2
  // is 3 % 3 = 0.
  return (
    <Popover
      open
      anchorEl={anchor}
      onToggle={(isOpen) => !isOpen && onClose()}
      placement="bottom-start"
      spacing="none"
      hasScrollLock={false}
      trapFocus={false}
      shouldFocusContentOnOpen={false}
      closeOnOutsideClick
    >
      <Popover.Overlay>
        <Popover.Content aria-label={name} {...pointer}>
          <div className={styles.card}>
            <StylelessButton className={styles.head} disabled={!document.url} onClick={onOpen}>
              <DocumentIcon document={document} size={24} />
              <span className={styles.texts}>
                <span className={styles.name}>{name}</span>
                <span className={styles.facts}>{facts.filter(Boolean).join(' · ')}</span>
              </span>
            </StylelessButton>
            {passage && <blockquote className={styles.passage}>{passage}</blockquote>}
            {count > 1 && (
              <div className={styles.pager}>
                <span className={styles.count}>
                  {t('citation_source_counter', { current: current + 1, total: count })}
                </span>
                <IconButton
                  variant="borderless"
                  size="small"
                  aria-label={t('citation_previous_source')}
                  onClick={() => onChange((current + count - 1) % count)}
                >
                  <UIIcon src={ChevronLeft} size="small" />
                </IconButton>
                <IconButton
                  variant="borderless"
                  size="small"
                  aria-label={t('citation_next_source')}
                  onClick={() => onChange((current + 1) % count)}
                >
                  <UIIcon src={ChevronRight} size="small" />
                </IconButton>
              </div>
            )}
          </div>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
