/*
 * Shows a floating card about the current row and reports that it was shown. The type of the row,
 * the screen size and the remaining suggestion cards decide whether a card is wanted; a timer then
 * delays the first opening. Once open, the card is rendered hidden, measured, and moved beside its
 * row, and it is placed again when the list scrolls or the window is resized. Reporting runs in an
 * effect of its own and remembers which rows it has already told of.
 */
import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { useIsSmallScreen } from '#ui/design/breakpoints/media-queries.ts';
import { floatingElevation, Layer } from '#ui/design/layout/layer.tsx';
import { PreviewPanel, type PreviewPanelProps } from '#ui/design/preview-panel/preview-panel.tsx';
import { placePreview } from './place-preview.ts';
import * as styles from './preview.css.ts';

export interface ResultPreviewTooltipProps {
  typeaheadQuery: string;
  /** The row that the card is about. Without one it closes. */
  row: TypeaheadResult | undefined;
  /** What the card tells of a row. */
  previewOf: (row: TypeaheadResult) => PreviewPanelProps | undefined;
  rowRef: RefObject<HTMLElement | null> | undefined;
  /** The list of the rows, which scrolls. */
  containerRef: RefObject<HTMLElement | null>;
  /** The list stands over the page, as in the search dialog. */
  isModalSurface?: boolean;
  /** Called once for each row of a search. */
  onShown?: (row: TypeaheadResult) => void;
}

/** A card beside the list that tells more of the row that is pointed at or chosen. */
export function ResultPreviewTooltip({
  typeaheadQuery,
  row,
  previewOf,
  rowRef,
  containerRef,
  isModalSurface = false,
  onShown,
}: ResultPreviewTooltipProps) {
  const isSmallScreen = useIsSmallScreen();
  const suggestions = useSuggestionLimit(isModalSurface && row?.type === 'suggested-query');
  const isWanted =
    row !== undefined &&
    !isSmallScreen &&
    (documentTypes.has(row.type) ||
      (row.type === 'suggested-query' && isModalSurface && suggestions.areLeft));
  const isShown = useDelayedOpening(isWanted);
  const cardRef = useRef<HTMLDivElement>(null);
  const place = usePlace({ row, isShown, cardRef, rowRef, containerRef });

  const reported = useRef(new Set<string>());
  // Keeps the newest callbacks out of the effect's dependencies, so a parent that passes a new
  // function on each render doesn't run the reporting again. The layout effect refreshes them
  // before the reporting effect of the same commit reads them.
  const latest = useRef({ onShown, countSuggestion: suggestions.count });
  useLayoutEffect(() => {
    latest.current = { onShown, countSuggestion: suggestions.count };
  });
  useEffect(() => {
    if (!isShown || !row) return;
    if (row.type === 'suggested-query') latest.current.countSuggestion();
    // The same row counts anew in another search. A row without a pipeline is told apart by the
    // typed text, such as "budget query" for the query "budget" and the row "query".
    const key = `${row.pipelineUuid ?? typeaheadQuery} ${row.uuid}`;
    if (reported.current.has(key)) return;
    reported.current.add(key);
    latest.current.onShown?.(row);
  }, [isShown, row, typeaheadQuery]);

  const preview = isShown && row ? previewOf(row) : undefined;
  if (!preview) return null;
  return (
    <Layer isPortaled _elevateByZ={floatingElevation}>
      <div
        ref={cardRef}
        role="tooltip"
        className={styles.card}
        style={place ?? { visibility: 'hidden' }}
      >
        <PreviewPanel {...preview} />
      </div>
    </Layer>
  );
}

/**
 * Rows of these types get a card on any surface; suggested queries have conditions of their own,
 * and other types get none.
 */
const documentTypes: ReadonlySet<TypeaheadResult['type']> = new Set<TypeaheadResult['type']>([
  'search-result',
  'recommendation',
  'native-recommendation',
  'desktop-file',
]);

/** Milliseconds before the first card; from then on it follows the rows. */
const openingDelay = 100;

function useDelayedOpening(isWanted: boolean): boolean {
  const [isOpen, setIsOpen] = useState(false);
  // Resets during rendering, so that the next wanted row waits for the delay again. While the wish
  // lasts, changing rows neither closes the card nor restarts the timer.
  if (!isWanted && isOpen) setIsOpen(false);
  useEffect(() => {
    if (!isWanted) return;
    const timer = window.setTimeout(() => setIsOpen(true), openingDelay);
    return () => window.clearTimeout(timer);
  }, [isWanted]);
  return isOpen && isWanted;
}

const log = tagged('results');
const mostSuggestionCards = 3;

/** After a few times everybody knows what searching does. */
function useSuggestionLimit(isNeeded: boolean) {
  // Undefined until the count has been read, which keeps the card closed in the meantime and also
  // after a failed read. Counting doesn't change this state, so the open card isn't closed by its
  // own count.
  const [seen, setSeen] = useState<number>();
  const isCounted = useRef(false);
  useEffect(() => {
    if (!isNeeded) return;
    getp('onboarding')
      .get('seenSearchResultsTooltipCount')
      .then(setSeen)
      .catch((error) => log.warnRemoteNoPii('The card of suggestions stays closed', error));
  }, [isNeeded]);

  const count = useCallback(() => {
    if (isCounted.current) return;
    // Set before the first await, so a second call can't count again while the first is still
    // writing. It stays set after a failure too.
    isCounted.current = true;
    const add = async () => {
      // Reads the stored number afresh instead of using the state; nothing stored counts as 0, and
      // 2 becomes 3.
      const before = await getp('onboarding').get('seenSearchResultsTooltipCount');
      await getp('onboarding').set('seenSearchResultsTooltipCount', (before ?? 0) + 1);
    };
    add().catch((error) => log.warnRemoteNoPii('A card of suggestions was not counted', error));
  }, []);

  return { areLeft: seen !== undefined && seen < mostSuggestionCards, count };
}

interface PlaceOptions extends Pick<ResultPreviewTooltipProps, 'row' | 'rowRef' | 'containerRef'> {
  isShown: boolean;
  cardRef: RefObject<HTMLElement | null>;
}

/** Undefined until the card has been measured. */
function usePlace({ row, isShown, cardRef, rowRef, containerRef }: PlaceOptions) {
  const [place, setPlace] = useState<{ left: number; top: number }>();

  // Runs before the browser paints, so the card doesn't flash at the place of the previous row.
  useLayoutEffect(() => {
    const container = containerRef.current;
    if (!isShown || !container || !row) return;
    let frame = 0;
    const compute = () => {
      const rowElement = rowRef?.current;
      const card = cardRef.current;
      if (!rowElement || !card) return;
      const list = container.getBoundingClientRect();
      const size = card.getBoundingClientRect();
      const place = rowElement.getBoundingClientRect();
      setPlace(placePreview(list, place, size, window.innerWidth));
    };
    // Replaces a frame that is still waiting, so many scroll events lead to one measurement per
    // frame.
    const computeSoon = () => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(compute);
    };
    compute();
    container.addEventListener('scroll', computeSoon, { passive: true });
    window.addEventListener('resize', computeSoon, { passive: true });
    return () => {
      cancelAnimationFrame(frame);
      container.removeEventListener('scroll', computeSoon);
      window.removeEventListener('resize', computeSoon);
    };
  }, [row, isShown, cardRef, rowRef, containerRef]);

  return place;
}
