/*
 * Runs the search in a document and keeps which hit the user is at. Opening it starts loading all
 * pages; a term is searched at once in those already there, and again when loading ends. Each
 * outcome goes through show, which writes it to a ref and to the state, and goTo then asks the
 * viewer to move to the hit. Stepping only changes the current index, without a new search.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useSetViewerHandles } from '../../controls/viewer-handles.tsx';
import { PreviewActionContext } from '../../logging/action-context.ts';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import type { DocMetadata } from '../../queries/document-data.ts';
import { useFetchAllPageData, useRetrievePages } from '../../queries/use-document-pages.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import type { PreviewKey } from '../../state/preview-key.ts';
import type { PreviewState } from '../../state/preview-state.ts';
import { useViewerStore } from '../../state/viewer-store.ts';
import { currentPageOf, pageRequestOf } from '../document-state.ts';
import { findHits, type Hit, type Hits } from './find-hits.ts';

export type FindMethod = 'keyboard' | 'click';

export interface FindResult extends Hits {
  /** The index of the hit that the user is at. */
  current: number;
}

export interface FindInDocument {
  isOpen: boolean;
  /** How often it was opened: each time the keyboard goes to its field. */
  openings: number;
  open(method: FindMethod): void;
  close(method: FindMethod): void;
  /** Undefined while nothing is searched for. */
  result: FindResult | undefined;
  search(term: string): void;
  next(method: FindMethod): void;
  previous(method: FindMethod): void;
}

/** The search in a document. It goes through all pages, also those that are loaded only for it. */
export function useFindInDoc(
  previewKey: PreviewKey,
  previewMetadata: PreviewState,
  { pageCount, dimensions }: DocMetadata,
): FindInDocument {
  const store = useViewerStore();
  const { logUserAction } = useFileViewerContext();
  const { setFindInDocCallback } = useSetViewerHandles();
  const retrievePages = useRetrievePages(previewKey, previewMetadata, pageCount);
  const fetchAllPages = useFetchAllPageData(previewKey, previewMetadata, pageCount);
  const [isOpen, setIsOpen] = useState(false);
  const [openings, setOpenings] = useState(0);
  const [result, setResult] = useState<FindResult>();
  // The same as the state, but readable at once. Two quick steps before a render thus move two
  // hits on, and the end of loading sees the term of that moment.
  const latest = useRef<{ term: string; result?: FindResult | undefined }>({ term: '' });

  const goTo = useCallback(
    ({ pageIndex, boxIndex }: Hit) => {
      const baseline = retrievePages()[pageIndex]?.[boxIndex]?.r[1] ?? 0;
      // Boxes measure from the lower edge of the page, the request from the upper one: a line at
      // 700 on a page 800 high is centered on 100.
      const centerOnYOffset = (dimensions[pageIndex]?.[1] ?? 0) - baseline;
      logUserAction(ViewerUserAction.PageJump, PreviewActionContext.Keyboard);
      store.set(currentPageOf(previewKey), pageIndex);
      const offset = { offsetType: 'absolute', centerOnYOffset } as const;
      store.set(pageRequestOf(previewKey), { pageIndex, offset });
    },
    [retrievePages, dimensions, logUserAction, store, previewKey],
  );

  const show = useCallback((term: string, found: FindResult | undefined) => {
    latest.current = { term, result: found };
    setResult(found);
  }, []);

  /** Keeps the hit that the user is at, when there are more of them now. */
  const run = useCallback(
    (term: string, last?: FindResult) => {
      const found = findHits(retrievePages(), term);
      const place = last?.hits[last.current];
      // Compared by place, as indexes shift when pages arrive. If the user is at hit 0 on page 3
      // and page 1 then brings two hits, the same hit is now at 2.
      const known = found.hits.findIndex((hit) => place !== undefined && isSameHit(hit, place));
      const page = store.get(currentPageOf(previewKey));
      // Begins at the page in view. With hits on pages 1, 4 and 8 and the user on 5, this is index
      // 2; on page 9 there is none, and the first hit is taken.
      const near = found.hits.findIndex(({ pageIndex }) => pageIndex >= page);
      const current = Math.max(0, known >= 0 ? known : near);
      show(term, { ...found, current });
      const hit = found.hits[current];
      // A hit that was kept needs no jump, so pages that arrive late don't pull the user back.
      if (hit && known < 0) goTo(hit);
    },
    [retrievePages, store, previewKey, show, goTo],
  );
  // Loading may end many renders after the opening, and must then use the search of the latest
  // one.
  const runLatest = useRef(run);
  useEffect(() => {
    runLatest.current = run;
  });

  const open = useCallback(
    (method: FindMethod) => {
      const context = contextOf(method, PreviewActionContext.Toolbar);
      logUserAction(ViewerUserAction.FindInDocStart, context, { find_method: method });
      if (method === 'click') {
        logUserAction(ViewerUserAction.Search, PreviewActionContext.PreviewToolbar);
      }
      setIsOpen(true);
      setOpenings((count) => count + 1);
      const searchAgain = () => {
        const { term, result: last } = latest.current;
        // After closing, the term is empty, so the end of loading doesn't bring back a result.
        if (term) runLatest.current(term, last);
      };
      // What couldn't be loaded isn't searched; the rest is.
      fetchAllPages().then(searchAgain, searchAgain);
    },
    [logUserAction, fetchAllPages],
  );
  useEffect(() => {
    // Registers the opening for use from outside this hook, and takes it back on unmount or before
    // a newer one.
    setFindInDocCallback(() => open('click'));
    return () => setFindInDocCallback();
  }, [setFindInDocCallback, open]);

  return useMemo(() => {
    const step = (action: ViewerUserAction, by: 1 | -1) => (method: FindMethod) => {
      const { term, result: last } = latest.current;
      // Without hits there is nowhere to go, and the remainder below would be NaN.
      if (!last || last.hits.length === 0) return;
      const context = contextOf(method, PreviewActionContext.FindInDocSearchbar);
      logUserAction(action, context, { find_method: method });
      // Goes around at both ends. The length is added because a remainder keeps its sign in
      // JavaScript: from 0 back among 5 hits, 4 % 5 is 4, where -1 % 5 would be -1.
      const current = (last.current + by + last.hits.length) % last.hits.length;
      show(term, { ...last, current });
      const hit = last.hits[current];
      if (hit) goTo(hit);
    };
    return {
      isOpen,
      openings,
      open,
      result,
      close(method) {
        const context = contextOf(method, PreviewActionContext.FindInDocSearchbar);
        logUserAction(ViewerUserAction.FindInDocEnd, context, { find_method: method });
        setIsOpen(false);
        // Forgets the term as well, or searching for the same word after reopening would count as
        // nothing new.
        show('', undefined);
      },
      search(term) {
        // A repeated term must not start over, since that would lose the hit that the user has
        // stepped to.
        if (term === latest.current.term) return;
        if (term) run(term);
        else show('', undefined);
      },
      next: step(ViewerUserAction.FindInDocNext, 1),
      previous: step(ViewerUserAction.FindInDocPrev, -1),
    };
  }, [isOpen, openings, open, result, logUserAction, show, goTo, run]);
}

/**
 * Each search creates new objects, so hits are compared by their values.
 */
const isSameHit = (a: Hit, b: Hit) =>
  a.pageIndex === b.pageIndex && a.boxIndex === b.boxIndex && a.start === b.start;

const contextOf = (method: FindMethod, otherwise: PreviewActionContext) =>
  method === 'keyboard' ? PreviewActionContext.Keyboard : otherwise;
