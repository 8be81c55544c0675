/*
 * Holds the state of the one preview in module-level atoms, so components under the same store see
 * the same result, list, query and history. Opening a result can first push the one shown now;
 * going back takes the newest entry off and shows it again. Where the browser has a back button,
 * its history is moved along, and a popstate listener elsewhere has to call popPreviewHistory.
 * Whether the dialog is open is kept apart: neither opening nor closing a result changes it.
 */
import { atom, useAtom, useAtomValue, useStore } from 'jotai';
import { useMemo } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import {
  multimediaDrawerCloseEvent,
  multimediaDrawerOpenEvent,
} from '#ui/design/multimedia-drawer/multimedia-drawer-events.ts';
import { extractHighlightTerms, videoTranscriptAtoms } from '#ui/features/results/entry.ts';
import { useCorvaneSidePanel } from '#ui/shell/state/side-panel.ts';
import type { PageResult } from '../driver/page-result.ts';

/** What the preview shows, and can go back to. */
interface PreviewEntry {
  /**
   * The three values are saved and restored together, so that stepping to neighbours works after
   * going back, too.
   */
  result: PageResult;
  /** The results among which it stood, for going to the next. */
  pagination: readonly PageResult[] | undefined;
  query: string | undefined;
}

export interface OpenPreviewOptions {
  /** The user can go back to the result that is shown now. */
  pushHistory?: boolean;
  /**
   * The words found are still passed on; just the jump to the first of them is not asked for.
   */
  skipJumpToFirstMatch?: boolean;
}

/**
 * The limit includes the very first entry, which addToHistory keeps.
 */
const maxHistory = 10;

const isOpenAtom = atom(false);
const resultAtom = atom<PageResult | null>(null);
const paginationAtom = atom<PreviewEntry['pagination']>(undefined);
const queryAtom = atom<string | undefined>(undefined);
/**
 * Oldest first. Going back takes from the end.
 */
const historyAtom = atom<readonly PreviewEntry[]>([]);

/** The preview of pictures and films: the same for all that open or show it. */
export function useMultimediaSearchResult(
  veskActionSurface = 'search_result_page',
  featureLine = 'search',
) {
  const store = useStore();
  const [isOpen, setIsOpen] = useAtom(isOpenAtom);
  const result = useAtomValue(resultAtom);
  const pagination = useAtomValue(paginationAtom);
  const query = useAtomValue(queryAtom);
  const historyLength = useAtomValue(historyAtom).length;
  const { surface, veskExperience } = useEnvironmentContext();
  const { reportQepEvent, searchSessionManager } = useAnalytics();
  const { closeCorvaneSidePanel } = useCorvaneSidePanel();

  /** The browser's, which users press to see the last picture again. */
  const hasBackButton = surface !== 'desktop';

  // The operations read the atoms from the store when they are called, not from this render. They
  // therefore keep their identity while results change, and effects that depend on them do not run
  // again for each picture.
  const operations = useMemo(() => {
    const { ghostSearchTerms, shouldJumpToFirstMatch } = videoTranscriptAtoms;
    const show = (entry: PreviewEntry) => {
      store.set(paginationAtom, entry.pagination);
      store.set(resultAtom, entry.result);
      store.set(queryAtom, entry.query);
    };
    // The words belong to the result they were found in, so they must not outlast it when going
    // back or closing.
    const forgetMatches = () => {
      store.set(ghostSearchTerms, []);
      store.set(shouldJumpToFirstMatch, false);
    };
    /** False when there is no picture to go back to. */
    const popPreviewHistory = (): boolean => {
      const history = store.get(historyAtom);
      const last = history.at(-1);
      if (!last) return false;
      // A new array is set, as changing the old one in place would not be noticed by the atom's
      // readers.
      store.set(historyAtom, history.slice(0, -1));
      show(last);
      forgetMatches();
      return true;
    };
    // Asked for at the time of each event, since the session may have changed since the operations
    // were made.
    const ids = () => ({ searchSessionId: searchSessionManager.getSessionIdOrUndefined() });

    return {
      /** Shows a result. Whoever has the dialog around it opens that. */
      openMultimediaSearchResult(
        opened: PageResult,
        among?: readonly PageResult[],
        searchedFor?: string,
        { pushHistory = false, skipJumpToFirstMatch = false }: OpenPreviewOptions = {},
      ) {
        // Has to be read before show() replaces it. With nothing shown yet there is nothing to
        // push.
        const last = store.get(resultAtom);
        if (pushHistory && last) {
          const entry = {
            result: last,
            pagination: store.get(paginationAtom),
            query: store.get(queryAtom),
          };
          store.set(historyAtom, (history) => addToHistory(history, entry));
          // One browser entry goes with the pushed result, so one press of back leads to one
          // earlier result. No address is given, so the page's own stays.
          if (hasBackButton) window.history.pushState({ similarImageNav: true }, '');
        }
        show({ result: opened, pagination: among, query: searchedFor });
        // Results without highlights give an empty list of words, which also replaces those of the
        // result before.
        const segments = opened.transcriptHighlights?.segments ?? [];
        const terms = extractHighlightTerms(segments.map(({ text = '' }) => text));
        store.set(ghostSearchTerms, terms);
        if (terms.length > 0 && !skipJumpToFirstMatch) store.set(shouldJumpToFirstMatch, true);
        reportQepEvent(
          multimediaDrawerOpenEvent({
            resultUuid: opened.uuid,
            ...ids(),
            veskSurface: surface,
            veskExperience,
            actionSurfaceComponent: 'result_row',
            veskActionSurface,
            featureLine,
          }),
        );
      },
      closeMultimediaSearchResult() {
        // Taken before the atom is cleared, because the closing event still needs it.
        const resultUuid = store.get(resultAtom)?.uuid;
        store.set(resultAtom, null);
        store.set(queryAtom, undefined);
        store.set(historyAtom, []);
        forgetMatches();
        reportQepEvent(multimediaDrawerCloseEvent({ resultUuid, ...ids() }));
        closeCorvaneSidePanel();
      },
      popPreviewHistory,
      /** For a button that leads back: the browser's history follows. */
      goBack(): void {
        // Popping here as well would go back two results, as the browser's move already leads to
        // popPreviewHistory through popstate.
        if (hasBackButton) window.history.back();
        else popPreviewHistory();
      },
    };
  }, [
    store,
    surface,
    hasBackButton,
    veskExperience,
    reportQepEvent,
    searchSessionManager,
    closeCorvaneSidePanel,
    veskActionSurface,
    featureLine,
  ]);
  return {
    result,
    pagination,
    query,
    isOpen,
    setIsOpen,
    historyLength,
    hasBackButton,
    ...operations,
  };
}

/** Where somebody has begun stays reachable, however far they went. */
function addToHistory(
  history: readonly PreviewEntry[],
  entry: PreviewEntry,
): readonly PreviewEntry[] {
  // With ten entries and a new one there are eleven: slice(0, 1) keeps the first and slice(-9) the
  // last nine, which makes ten again. The second oldest is the one dropped.
  const all = [...history, entry];
  return all.length > maxHistory ? [...all.slice(0, 1), ...all.slice(1 - maxHistory)] : all;
}
