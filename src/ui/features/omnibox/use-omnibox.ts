import { useAtomValue, useSetAtom } from 'jotai';
import { useCallback, useId, useMemo, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { holdDoubleClick } from '#ui/design/element/hold-double-click.ts';
import { anchorElement } from '#ui/design/overlay/anchor.ts';
import { isMouseActiveAtom } from '#ui/features/results/entry.ts';
import { EndReason } from './analytics/end-reasons.ts';
import { useNewUserReports } from './analytics/use-new-user-reports.ts';
import { completeInline } from './field/complete-inline.ts';
import type { OmniboxInput } from './field/omnibox-input.tsx';
import { useOmniboxKeyHandlers } from './keyboard/use-omnibox-key-handlers.ts';
import type { LaunchContext } from './launch/launch-context.ts';
import { askInChat } from './launch/open-chat.ts';
import { useAttachedSources } from './launch/use-attached-sources.ts';
import { useLaunch } from './launch/use-launch.ts';
import { useOmniboxSearchHandlers } from './launch/use-omnibox-search-handlers.ts';
import { useTypeaheadResultClicks } from './launch/use-typeahead-result-clicks.ts';
import { useRemoval } from './list/use-removal.tsx';
import { isScopedMode, type ScopedMode } from './modes/modes.ts';
import type { OmniboxResult } from './rows/omnibox-result.ts';
import { useResults } from './rows/use-results.tsx';
import { useKeystrokeQueryIntent } from './search/use-keystroke-query-intent.ts';
import type { Typeahead } from './search/use-typeahead.ts';
import { useMergedResultIndex } from './selection/use-merged-result-index.ts';
import { useOmniboxScope } from './state/omnibox-state.ts';
import { isSelectionFree, type OmniboxSurface } from './surface.ts';
import { useOmniboxOpenClose } from './use-omnibox-open-close.ts';

export interface UseOmniboxOptions extends Partial<Pick<LaunchContext, 'launchOverride'>> {
  typeahead: Typeahead;
  surface: OmniboxSurface;
  /** Offered to new users before anything is typed. */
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
  /** How many pixels of the text are out of view. */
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

  const { createResult, isReading: hasPendingUploads = false } = attachments ?? {};
  const sources = useAttachedSources(inputRef, attachments?.sources);
  const hasAttachments = hasPendingUploads || sources.attachedSources.length > 0;

  const hasChatIntent = useKeystrokeQueryIntent(text, {
    shouldUseKeystrokeQueryIntent: surface.hasKeystrokeIntent || surface.isLauncher,
    hasAttachments,
  });
  const searchHandlers = useOmniboxSearchHandlers({ typeahead, surface, onRequestClose });
  const { handleSubmitToSERP, handleTaggedSearchSubmit } = searchHandlers;
  const { launch, createContext } = useLaunch({
    typeahead,
    surface,
    attachedSources: sources.attachedSources,
    handleTaggedSearchSubmit,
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
  const selection = useMergedResultIndex(results, typeahead, surface, hasChatIntent(text));
  const selected = results[selection.selectedIndex];
  const { reportShown, reportTaken } = useNewUserReports(results);
  const removalOf = useRemoval(typeahead);

  const isMouseActive = useAtomValue(isMouseActiveAtom);
  const [hovered, setHoveredIndex] = useState<number>();
  const hoveredIndex = isMouseActive ? hovered : undefined;

  const { openTypeahead, closeTypeahead } = useOmniboxOpenClose({
    typeahead,
    inputRef,
    isModalSurface: surface.isModal,
    reportDemoSuggestions: reportShown,
  });
  const { launchResultItem, onTypeaheadResultView } = useTypeaheadResultClicks({
    typeahead,
    surface,
    reportTaken,
    onRequestClose,
  });
  const startChat = useCallback(
    (message: string) => {
      const context = createContext();
      closeTypeahead(EndReason.NAVIGATED_TO_CHAT);
      if (surface.isStartPage) setText('');
      askInChat(message, context);
    },
    [createContext, closeTypeahead, surface, setText],
  );

  const { chosenKey, reset: resetSelection } = selection;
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

  /** For who comes back: what they type replaces the text, unless they go on with it. */
  const takeUp = useCallback(() => {
    // At once, or what the row that was opened last had added would be marked in place of the text.
    flushSync(() => {
      resetSelection();
      setSuppressed({ key: undefined });
    });
    inputRef.current?.focus();
    inputRef.current?.select();
  }, [resetSelection]);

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

  const setMode = useSetAtom(useOmniboxScope().modeAtom);
  /** Says what the next text is to be; undefined for anything. */
  const chooseMode = useCallback(
    (mode: ScopedMode | undefined) => {
      setMode(mode ?? 'default');
      inputRef.current?.focus();
      if (mode) openTypeahead();
    },
    [setMode, openTypeahead],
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
    handleSubmitToSERP,
    handleTaggedSearchSubmit,
    startChat,
    createContext,
    launchResultItem,
    closeTypeahead,
    chooseMode,
    onRequestClose,
  });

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
    takeUp,
    chooseMode,
    openTypeahead,
    closeTypeahead,
    launchResultItem,
    onTypeaheadResultView,
    /** What Enter does with the typed text where no row is chosen, for a button. */
    send() {
      holdDoubleClick();
      const isQuestion = selected?.type === 'ask-user-query' || isSelectionFree(surface);
      if (isQuestion || hasAttachments) startChat(text);
      else handleSubmitToSERP(text);
    },
    handleKeys(event: React.KeyboardEvent) {
      // Keys belong to the text that is being composed: Escape takes that back.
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
  };
}
