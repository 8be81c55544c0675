import { useAtom, useAtomValue, useSetAtom } from 'jotai';
import {
  type RefObject,
  useCallback,
  useEffect,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { anchorElement } from '#ui/design/overlay/anchor.ts';
import { isMouseActiveAtom } from '#ui/features/results/entry.ts';
import { EndReason, endReasonOf } from './analytics/end-reasons.ts';
import { searchBarCloseEvent, searchBarOpenEvent } from './analytics/omnibox-events.ts';
import { useNewUserReports } from './analytics/use-new-user-reports.ts';
import { useQueryIntentReport } from './analytics/use-query-intent-report.ts';
import {
  countRowAt,
  useResultImpressionMetrics,
} from './analytics/use-result-impression-metrics.ts';
import { completeInline } from './field/complete-inline.ts';
import type { OmniboxInput } from './field/omnibox-input.tsx';
import { useOmniboxKeyHandlers } from './keyboard/use-omnibox-key-handlers.ts';
import { askAssistant, type LaunchContext } from './launch/launch-row.ts';
import { useAttachedSources } from './launch/use-attached-sources.ts';
import { useLaunch } from './launch/use-launch.ts';
import { useSubmitQuery } from './launch/use-submit-query.ts';
import { useRemoval } from './list/use-removal.tsx';
import { isScopedMode, type ScopedMode } from './modes/modes.ts';
import type { OmniboxResult } from './rows/omnibox-result.ts';
import { useResults } from './rows/use-results.tsx';
import { isChatIntentQuery } from './search/chat-intent.ts';
import type { Typeahead } from './search/use-typeahead.ts';
import { useSelection } from './selection/use-selection.ts';
import { focusRequestedAtom, useOmniboxScope } from './state/omnibox-state.ts';
import { isSelectionFree, type OmniboxSurface } from './surface.ts';

export interface UseOmniboxOptions extends Partial<Pick<LaunchContext, 'launchOverride'>> {
  typeahead: Typeahead;
  surface: OmniboxSurface;
  /** For new users, before anything is typed. */
  demoRows?: readonly TypeaheadResult[];
  attachments?: OmniboxAttachments | undefined;
  /** Closes the dialog that the omnibox is in. */
  onRequestClose?: (() => void) | undefined;
}

/** What the page around an omnibox has attached to the question. */
export interface OmniboxAttachments {
  sources: readonly ChatSource[];
  /** More are on their way, and no chat starts without them. */
  isReading: boolean;
  /** What else can be done with them, in place of what is found for the text. */
  createResult?: ((text: string) => OmniboxResult) | undefined;
}

interface NewWords {
  text: string;
  start: number;
  end: number;
  /** Pixels of the text that are out of view. */
  scrolled: { x: number; y: number };
}

export type Omnibox = ReturnType<typeof useOmnibox>;

const noRows: readonly TypeaheadResult[] = [];

/** Everything of an omnibox but its look: the rows, which one is chosen, and what keys and clicks do. */
export function useOmnibox({
  typeahead,
  surface,
  demoRows = noRows,
  attachments,
  launchOverride,
  onRequestClose,
}: UseOmniboxOptions) {
  const { text, rows, mode, search, isOpen, setText, setIsOpen } = typeahead;
  const inputRef = useRef<OmniboxInput>(null);
  const listRef = useRef<HTMLDivElement>(null);
  const listId = useId();
  const { searchAttemptSessionManager, searchSessionManager, reportSessionAwareQepEvent } =
    useAnalytics();
  const impressions = useResultImpressionMetrics();

  const { createResult, isReading: hasPendingUploads = false } = attachments ?? {};
  const sources = useAttachedSources(inputRef, attachments?.sources);
  const hasAttachments = hasPendingUploads || sources.attachedSources.length > 0;

  const hasChatIntent = useCallback(
    // Nothing can be searched for with an attachment.
    (query: string) => surface.hasKeystrokeIntent && (hasAttachments || isChatIntentQuery(query)),
    [surface.hasKeystrokeIntent, hasAttachments],
  );
  const isChatIntent = hasChatIntent(text);
  const setChatIntent = useSetAtom(useOmniboxScope().keystrokeChatIntentAtom);
  useLayoutEffect(() => setChatIntent(isChatIntent), [setChatIntent, isChatIntent]);
  useQueryIntentReport(text, isChatIntent, surface.hasKeystrokeIntent);

  const submitQuery = useSubmitQuery({ typeahead, surface, onRequestClose });
  const { launch, createContext } = useLaunch({
    typeahead,
    surface,
    attachedSources: sources.attachedSources,
    submitQuery,
    launchOverride,
  });
  const toFoundResults = useResults({ typeahead, surface, demoRows, launch });
  const toResults = useCallback(
    (found: readonly TypeaheadResult[], query: string) => {
      const all = toFoundResults(found, query);
      const own = createResult ? [createResult(query)] : [];
      // What is offered before anybody types has nothing to do with an attachment.
      if (hasAttachments && !query.trim()) return own;
      // What is typed can still be asked.
      return createResult ? [...all.filter(({ type }) => type === 'ask-user-query'), ...own] : all;
    },
    [toFoundResults, createResult, hasAttachments],
  );
  const results = useMemo(() => toResults(rows, text), [toResults, rows, text]);
  const selection = useSelection(results, typeahead, surface, isChatIntent);
  const selected = results[selection.selectedIndex];
  const { reportShown, reportTaken } = useNewUserReports(results);
  const removalOf = useRemoval(typeahead);

  const isMouseActive = useAtomValue(isMouseActiveAtom);
  const [hovered, setHoveredIndex] = useState<number>();
  const hoveredIndex = isMouseActive ? hovered : undefined;

  const close = useCallback(
    (reason: string) => {
      setIsOpen(false);
      void searchAttemptSessionManager.endSession(reason);
      void reportSessionAwareQepEvent(['search-session'], (ids) =>
        searchBarCloseEvent({ actionSurfaceComponent: 'omnibox', featureLine: 'omnibox', ...ids }),
      );
    },
    [setIsOpen, searchAttemptSessionManager, reportSessionAwareQepEvent],
  );
  const open = useCallback(
    (result: OmniboxResult, trigger: 'enter' | 'click') => {
      // Before the list changes with what is opened.
      countRowAt('launch', result.scoredResult, search.getState().rows);
      void result.launchResult?.(trigger);
      impressions.logTypeaheadResultLaunched(result.scoredResult);
      reportTaken(result);
      if (result.keepTypeaheadOpen) return;
      setIsOpen(false);
      const reason = endReasonOf(result.type);
      if (reason) void searchAttemptSessionManager.endSession(reason);
      if (surface.isStartPage) setText('');
      onRequestClose?.();
    },
    [
      search,
      impressions,
      reportTaken,
      setIsOpen,
      searchAttemptSessionManager,
      surface,
      setText,
      onRequestClose,
    ],
  );
  const startChat = useCallback(
    (message: string) => {
      const context = createContext();
      close(EndReason.NAVIGATED_TO_CHAT);
      if (surface.isStartPage) setText('');
      askAssistant(message, context);
    },
    [createContext, close, surface, setText],
  );

  const { chosenKey } = selection;
  /** Of which row the user wants no completion. The others still have theirs. */
  const [suppressed, setSuppressed] = useState<{ key: string | undefined }>();
  const inline = completeInline({
    text,
    row: selected?.scoredResult,
    isSuppressed: suppressed !== undefined && suppressed.key === chosenKey,
    isRowVisited: chosenKey !== undefined,
    hasPressEnterWording: surface.hasKeystrokeIntent,
  });
  const changeText = useCallback(
    (newText: string, isComposing = false) => {
      // Whoever deletes a letter doesn't want it back, and an input method loses what it composes
      // when the field changes below it.
      const isUnwanted = isComposing || newText.length < text.length;
      setSuppressed(isUnwanted ? { key: undefined } : undefined);
      if (!isOpen) setIsOpen(true);
      setText(newText);
    },
    [text, isOpen, setIsOpen, setText],
  );

  const [newWords, setNewWords] = useState<NewWords>();
  /** Shows for a moment what has come into the text by itself, as with dictation. */
  const markNewWords = useCallback(
    (start: number, end: number) => {
      const { scrollLeft = 0, scrollTop = 0 } = anchorElement(inputRef) ?? {};
      const scrolled = { x: scrollLeft, y: scrollTop };
      setNewWords({ text: search.getState().text, start, end, scrolled });
    },
    [search],
  );

  /** A click into the field, or the key that leads there. */
  const openList = useCallback(() => {
    if (isOpen) return;
    setIsOpen(true);
    void searchSessionManager.extendOrCreateSession('select_search_input');
    void reportSessionAwareQepEvent(['search-session'], (ids) =>
      searchBarOpenEvent({ actionSurfaceComponent: 'omnibox', featureLine: 'omnibox', ...ids }),
    );
    if (!text) reportShown();
  }, [isOpen, text, setIsOpen, searchSessionManager, reportSessionAwareQepEvent, reportShown]);

  const setMode = useSetAtom(useOmniboxScope().modeAtom);
  /** For what the user types next; undefined: for anything. */
  const chooseMode = useCallback(
    (mode: ScopedMode | undefined) => {
      setMode(mode ?? 'default');
      inputRef.current?.focus();
      if (mode) openList();
    },
    [setMode, openList],
  );

  const handleKeys = useOmniboxKeyHandlers({
    typeahead,
    surface,
    results,
    toResults,
    selection,
    hoveredIndex,
    hasChatIntent,
    hasPendingUploads,
    inputRef,
    inline,
    submitQuery,
    startChat,
    createContext,
    open,
    close,
    chooseMode,
    onRequestClose,
  });

  useFocusRequest(inputRef, openList, surface);

  return {
    typeahead,
    surface,
    inputRef,
    listRef,
    listId,
    results,
    selection,
    selected,
    hoveredIndex,
    setHoveredIndex,
    removalOf,
    inline,
    sources,
    hasAttachments,
    hasPendingUploads,
    changeText,
    openList,
    chooseMode,
    close,
    open,
    submitQuery,
    startChat,
    /** What Enter does with the typed text where no row is chosen, for a button. */
    send() {
      const isQuestion = selected?.type === 'ask-user-query' || isSelectionFree(surface);
      if (isQuestion || hasAttachments) startChat(text);
      else submitQuery(text);
    },
    handleKeys(event: React.KeyboardEvent) {
      // They belong to the text that is being composed: Escape takes that back.
      if (event.nativeEvent.isComposing) return;
      const isCompletionMarked =
        inline.completion !== '' && inputRef.current?.selectionStart === text.length;
      if (event.key === 'Backspace' && isCompletionMarked) {
        // Only what was added goes.
        event.preventDefault();
        setSuppressed({ key: chosenKey });
        return;
      }
      if (event.key === 'Delete' && event.shiftKey && (chosenKey !== undefined || !text)) {
        const remove = selected && removalOf(selected.scoredResult);
        if (remove) {
          event.preventDefault();
          return remove(selected.scoredResult);
        }
      }
      // Like a word before the text.
      if (event.key === 'Backspace' && !text && isScopedMode(mode)) return chooseMode(undefined);
      handleKeys(event);
    },
    newWords: newWords?.text === text ? newWords : undefined,
    markNewWords,
    onRowSeen(row: TypeaheadResult) {
      impressions.logTypeaheadResultShown(row);
      countRowAt('impression', row, rows);
      typeahead.analytics.qepLogResultShown(row);
      // Whoever goes through the rows is still searching.
      if (document.visibilityState === 'visible') {
        void searchSessionManager.extendOrCreateSession('scroll_typeahead', undefined, {
          query: text,
        });
      }
    },
  };
}

/** Somebody has pressed "/" anywhere on the page. */
function useFocusRequest(
  inputRef: RefObject<OmniboxInput | null>,
  openList: () => void,
  { isModal }: OmniboxSurface,
): void {
  const [isRequested, setIsRequested] = useAtom(focusRequestedAtom);
  useEffect(() => {
    if (!isRequested || isModal) return;
    setIsRequested(false);
    inputRef.current?.focus();
    // They begin with something new.
    inputRef.current?.select();
    openList();
  }, [isRequested, setIsRequested, isModal, inputRef, openList]);
}
