/*
 * Draws a mark as a tag named after its first source, and mounts a card while it is open. The
 * places in the mark are looked up in the cited documents from the context. Pointer and focus open
 * and close the card through one shared timer, so the latest of them wins. The current source is
 * kept here, because the card's pager, the arrow keys and the opening of a document all work on
 * it.
 */
import { type KeyboardEvent, useContext, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { SourceTag } from '#ui/design/source-tag/source-tag.tsx';
import { resultHoverEvent, resultLaunchEvent } from '#ui/features/results/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { DocumentIcon } from '../documents/document-icon.tsx';
import { openSourceDocument } from '../documents/open-document.ts';
import { useSourceEvents } from '../documents/use-source-events.ts';
import { CitationCard } from './citation-card.tsx';
import { CitedDocuments } from './cited-documents.ts';
import { atMoment, findCitedTime, formatMoment } from './cited-passage.ts';
import type { CitationMark } from './mark-citations.ts';

/** Milliseconds: long enough not to open while the pointer passes. */
const openDelayMs = 150;
/** Milliseconds in which the pointer may get from the tag to the card. */
const closeDelayMs = 150;

/** Names the sources of the words before it, and shows what they say. */
export function CitationTag({ mark }: { mark: CitationMark }) {
  const { t } = useTranslation();
  const cited = useContext(CitedDocuments);
  // Decides only whether pointer and focus open the card. A click on a source without a URL opens
  // it either way.
  const hasCard = useFeatureEnabled('vesk_assist_2026_03_05_inline_citation_tooltip', false);
  const report = useSourceEvents(cited, 'citation');
  const [isOpen, setIsOpen] = useState(false);
  // Outlives the closing of the card, which therefore opens again at the source that was shown
  // last.
  const [current, setCurrent] = useState(0);
  const tagRef = useRef<HTMLButtonElement>(null);
  const timer = useRef<number>(undefined);
  // Keeps a pending change from running after the tag is gone.
  useEffect(() => () => window.clearTimeout(timer.current), []);
  // Each call cancels the change that was pending. Leaving the tag plans a close in 150 ms, and
  // entering the card before that replaces it with an opening, so the card stays.
  const changeAfter = (delay: number, value: boolean) => {
    window.clearTimeout(timer.current);
    timer.current = window.setTimeout(() => setIsOpen(value), delay);
  };

  // A place that is not in the list adds nothing, so there may be fewer documents than places.
  const documents = mark.places.flatMap((place) => cited[place] ?? []);
  const [first] = documents;
  const shown = documents[current] ?? first;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each time that the card opens
  useEffect(() => {
    if (isOpen && shown) report(resultHoverEvent, shown);
  }, [isOpen]);
  // The word before was cut from the text when the mark was made, so it has to be given back even
  // when no source is found.
  if (!first || !shown) return mark.wordBefore;
  // Only a single source shows its time. With several, the tag counts those besides the named one:
  // 3 sources give 2.
  const moment = documents.length === 1 ? findCitedTime(first, mark.keys) : undefined;
  // The number comes from the place in the whole answer's list, not within this mark: place 4 is
  // called 5.
  const title =
    first.title || t('citation_source_fallback_title', { index: (mark.places[0] ?? 0) + 1 });
  // Serves both the tag and the head of the card. It opens the source that is shown, which after
  // paging may be another than the tag names.
  const open = () => {
    report(resultLaunchEvent, shown);
    // Of a file that the user has attached, only the chat has the text.
    if (!shown.url) changeAfter(0, true);
    else void openSourceDocument(atMoment(shown, findCitedTime(shown, mark.keys)));
  };

  // With 3 sources, right from the last gives (2 + 1 + 3) % 3 = 0 and left from the first gives (0
  // - 1 + 3) % 3 = 2. Other keys have no step and keep their usual effect.
  const browse = (event: KeyboardEvent) => {
    const step = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
    if (event.key === 'Escape' && isOpen) {
      // Handlers further up don't get the Escape that closes the card.
      event.preventDefault();
      event.stopPropagation();
      setIsOpen(false);
    } else if (step && isOpen && documents.length > 1) {
      event.preventDefault();
      setCurrent((current + step + documents.length) % documents.length);
    }
  };
  return (
    <>
      <SourceTag
        ref={tagRef}
        withWordBefore={mark.wordBefore}
        withIcon={<DocumentIcon document={first} size={12} />}
        withCount={
          documents.length > 1
            ? t('citation_sources_count', { count: documents.length - 1 })
            : moment !== undefined && formatMoment(moment)
        }
        aria-expanded={isOpen}
        data-link-words={mark.linkWords || undefined}
        data-link-url={(mark.linkWords && first.url) || undefined}
        onClick={open}
        onKeyDown={browse}
        {...(hasCard && {
          onPointerEnter: () => changeAfter(openDelayMs, true),
          onPointerLeave: () => changeAfter(closeDelayMs, false),
          // Focus from the keyboard opens at once. Focus that a mouse click gives a button usually
          // doesn't match.
          onFocus: (event) => event.target.matches(':focus-visible') && changeAfter(0, true),
          onBlur: () => changeAfter(closeDelayMs, false),
        })}
      >
        {title}
      </SourceTag>
      {isOpen && (
        <CitationCard
          anchor={tagRef.current}
          documents={documents}
          keys={mark.keys}
          claim={mark.claim ?? ''}
          current={current}
          onChange={setCurrent}
          onOpen={open}
          onClose={() => setIsOpen(false)}
          onPointerEnter={() => changeAfter(0, true)}
          onPointerLeave={() => changeAfter(closeDelayMs, false)}
        />
      )}
    </>
  );
}
