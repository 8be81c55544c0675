import { useAtomValue } from 'jotai';
import { type KeyboardEvent, type RefObject, useRef } from 'react';
import { useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { getp } from '#mesh/services.ts';
import { getNearestPlatform, isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { makeTypeaheadResult } from '#typeahead/model.ts';
import { scoreTypeaheadResult } from '#typeahead/scoring/score-result.ts';
import { findUrlShortcuts } from '#typeahead/url-shortcuts/find-url-shortcuts.ts';
import { anchorElement } from '#ui/design/overlay/anchor.ts';
import {
  buildKeymaps,
  dispatchKeyboardShortcut,
  type KeyHandlers,
  type Keymaps,
  moveBetweenResults,
} from '#ui/features/results/entry.ts';
import { noteUndecidedKey } from '#ui/shell/launcher-keys.ts';
import { EndReason } from '../analytics/end-reasons.ts';
import { countRowAt } from '../analytics/use-result-impression-metrics.ts';
import type { InlineCompletion } from '../field/complete-inline.ts';
import type { OmniboxInput } from '../field/omnibox-input.tsx';
import { addLinkToStackAtom } from '../launch/add-link-to-stack.ts';
import { chatSourceOf, linkOf } from '../launch/chat-sources.ts';
import { inBackground, type LaunchContext } from '../launch/launch-context.ts';
import { isScopedMode } from '../modes/modes.ts';
import type { OmniboxResult } from '../rows/omnibox-result.ts';
import type { Typeahead } from '../search/use-typeahead.ts';
import { preselectRow } from '../selection/preselect-row.ts';
import type { Selection } from '../selection/use-merged-result-index.ts';
import type { OmniboxSurface } from '../surface.ts';
import { moveBetweenLines } from './move-between-lines.ts';

export interface OmniboxKeysOptions {
  typeahead: Typeahead;
  surface: OmniboxSurface;
  /** The rows as they are shown. */
  results: readonly OmniboxResult[];
  toResults: (rows: Typeahead['rows'], text: string) => readonly OmniboxResult[];
  selection: Selection;
  /** The row below the pointer, while the mouse is in use. */
  hoveredIndex: number | undefined;
  /** Whether a text reads like a question to the assistant. */
  hasChatIntent: (text: string) => boolean;
  hasPendingUploads: boolean;
  inputRef: RefObject<OmniboxInput | null>;
  inline: InlineCompletion;
  handleSubmitToSERP: (query: string) => void;
  handleTaggedSearchSubmit: (query: string) => void;
  /** Sends the text to the assistant. */
  startChat: (text: string) => void;
  createContext: () => LaunchContext;
  launchResultItem: (result: OmniboxResult, trigger: 'enter') => void;
  closeTypeahead: (reason: string) => void;
  chooseMode: (mode: undefined) => void;
  onRequestClose: (() => void) | undefined;
}

/** What the keys do while the omnibox has the keyboard. */
export function useOmniboxKeyHandlers(options: OmniboxKeysOptions): (event: KeyboardEvent) => void {
  const { typeahead, surface, results, toResults, selection, inputRef, inline } = options;
  const { search, text, mode, isOpen, setText, analytics } = typeahead;
  const navigate = useNavigate();
  const { searchAttemptSessionManager, searchSessionManager } = useAnalytics();
  const stacks = useAtomValue(addLinkToStackAtom);
  /** Enter was pressed, and it isn't known yet what that opens. Escape takes it back. */
  const deciding = useRef<object>(undefined);
  const isBlank = text.trim() === '';

  /**
   * The rows for the typed text, and which of them is chosen. While there is no answer yet, and nobody could
   * read the rows, the first one decides: the row that the user has gone to when it is there, else what is chosen by itself.
   */
  function withFreshRows(act: (results: readonly OmniboxResult[], index: number) => void): void {
    noteUndecidedKey(decide(act));
  }

  async function decide(act: (results: readonly OmniboxResult[], index: number) => void) {
    if (deciding.current) return;
    const state = search.getState();
    if (state.isAnswered || (selection.isSettled && state.text === text))
      return act(results, selection.selectedIndex);
    const decision = {};
    deciding.current = decision;
    try {
      const rows = await search.firstRows();
      if (deciding.current !== decision) return;
      const fresh = toResults(rows ?? [], state.text);
      const hasChatIntent = options.hasChatIntent(state.text);
      const preselected = preselectRow(fresh, { ...state, surface, hasChatIntent });
      act(fresh, selection.placeIn(fresh, preselected));
    } finally {
      if (deciding.current === decision) deciding.current = undefined;
    }
  }

  function launchSelected() {
    if (text && isBlank) return;
    // Above all results the text is a search, whoever presses Enter once more.
    if (surface.isOnResults && !isOpen) {
      const command = surface.isLauncher ? findTypedCommand() : undefined;
      if (command) options.launchResultItem(command, 'enter');
      else if (!isBlank) options.handleSubmitToSERP(text);
      return;
    }
    const isNothingChosen = selection.selectedIndex < 0 && surface.isChatForward;
    if (!isOpen || isNothingChosen) {
      if (!surface.isModal && !options.hasPendingUploads && !isBlank) options.startChat(text);
      return;
    }
    withFreshRows((rows, index) => {
      const result = rows[index];
      if (options.hasPendingUploads && result?.type === 'ask-user-query') return;
      if (result?.launchResult) options.launchResultItem(result, 'enter');
      else if (!isBlank && !isCommand(text)) options.handleSubmitToSERP(text);
    });
  }

  /**
   * The launcher has no list above results, in which a command such as "/g" would be a row. Whoever types
   * fast is also here still when the way back to the list has only begun.
   */
  function findTypedCommand(): OmniboxResult | undefined {
    const shortcut = findUrlShortcuts(text.trim(), typeahead.config.current, []).find(
      ({ parameters }) => parameters.matched,
    );
    if (!shortcut) return undefined;
    const row = makeTypeaheadResult('url-shortcut')(shortcut.uuid, shortcut);
    return toResults([scoreTypeaheadResult(text)(row)], text).find(
      ({ type }) => type === 'url-shortcut',
    );
  }

  /** Such as "/g": what is meant for others isn't searched for here, even if nobody has answered. */
  function isCommand(query: string): boolean {
    return findUrlShortcuts(query.trim(), typeahead.config.current, []).length > 0;
  }

  function searchTyped(): void {
    const typed = results.find(({ type }) => type === 'suggested-query');
    if (!isOpen || isBlank || !typed) return;
    analytics.qepLogResultOpen(typed.scoredResult, 'enter');
    options.handleTaggedSearchSubmit(text);
  }

  function summarize(): void {
    withFreshRows((rows, index) => {
      const result = rows[index];
      const source = result && chatSourceOf(result.scoredResult);
      if (!source || result.summarizable !== 'yes_summarizable') return;
      analytics.qepLogResultSummarize(result.scoredResult);
      countRowAt('launch', result.scoredResult, search.getState().rows);
      const scenarioMeta = {
        type: 'omnibox_summarize_shortcut',
        query: text,
        searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
      };
      const request = createChatLaunchRequest('serp_summarize', {
        chatSources: [source],
        scenarioMeta,
      });
      const { isChatInPlace } = options.createContext();
      void navigate('/chat', {
        state: { ...request, ...(isChatInPlace && { doNotIntercept: true, reset: true }) },
      });
      options.closeTypeahead(EndReason.NAVIGATED_TO_CHAT);
      options.onRequestClose?.();
    });
  }

  function commitIntent(type: 'suggested-query' | 'ask-user-query'): void {
    if (!isOpen || isBlank) return;
    withFreshRows((rows) => {
      const result = rows.find((it) => it.type === type);
      if (result) options.launchResultItem(result, 'enter');
    });
  }

  /** Acts on the row below the pointer while the mouse is in use, else on the chosen one. */
  function withPointedRow(act: (result: OmniboxResult) => void): void {
    const pointed = results[options.hoveredIndex ?? -1];
    // Other rows may stand there in a moment.
    if (pointed) {
      act(pointed);
      return;
    }
    withFreshRows((rows, index) => {
      const result = rows[index];
      if (result) act(result);
    });
  }

  function addToStack(): void {
    withPointedRow(({ scoredResult }) => {
      const link = linkOf(scoredResult);
      if (!link) return;
      stacks?.ask({
        metadataTitle: link.title,
        url: link.url,
        searchTerm: text,
        onEnd(stack) {
          if (!stack) return;
          analytics.qepLogAddToStack(scoredResult, stack);
          inBackground(getp('feedback').publishEvent('vesk_stack_item_add', {}, true));
        },
      });
    });
  }

  function giveUp(): void {
    // Nothing else would be searched for until its answer is there.
    if (deciding.current) search.stop();
    deciding.current = undefined;
    eraseText(anchorElement(inputRef));
    setText('');
  }

  /** Undefined where the key is for somebody else: Escape hides the launcher. */
  function escapeHandler(): (() => void) | undefined {
    if (surface.isLauncher && (surface.isOnResults || text)) {
      return () => {
        giveUp();
        // On the first page as well: what Enter has asked for may be loading still.
        const state = { doNotIntercept: true };
        void navigate('/', { state, replace: !surface.isOnResults, flushSync: true });
      };
    }
    if (text) return giveUp;
    if (surface.isLauncher && isEmbeddedDesktopExperience()) return hideLauncher;
    if (isOpen && !surface.isLauncher) return () => options.closeTypeahead(EndReason.ESC_PRESSED);
    return isScopedMode(mode) ? () => options.chooseMode(undefined) : undefined;
  }

  /** Past the lines of the text, unless the user is among the rows already. */
  function move(step: 1 | -1): void {
    const isInText = selection.chosenKey === undefined;
    const direction = step > 0 ? 'forward' : 'backward';
    if (isInText && moveBetweenLines(anchorElement(inputRef), direction)) return;
    if (isOpen && (results.length > 0 || !search.getState().isAnswered)) selection.move(step);
    else if (step > 0) void moveBetweenResults(1);
  }

  /** Somebody has marked a part of the text: that is what they copy. */
  function hasMarkedText(): boolean {
    const { selectionStart: start, selectionEnd: end } = inputRef.current ?? {};
    if (start == null || end == null || start === end) return false;
    return !(inline.completion && start === text.length);
  }

  return (event) => {
    if (surface.isModal && event.key === 'Escape') {
      event.preventDefault();
      event.stopPropagation();
      void searchAttemptSessionManager.endSession(EndReason.ESC_PRESSED);
      options.onRequestClose?.();
      return;
    }
    if (event.key === 'Enter' && event.repeat && !event.shiftKey) {
      // The key is still down from what it has opened.
      event.preventDefault();
      return;
    }
    const platform = getNearestPlatform();
    const hasIntents = surface.hasKeystrokeIntent;
    const handlers: KeyHandlers<keyof Keymaps['typeahead']> = {
      launchResult: launchSelected,
      searchQuery: searchTyped,
      clearInput: escapeHandler(),
      copySelected: hasMarkedText()
        ? undefined
        : () => withPointedRow((result) => void result.copyResult?.()),
      addToStack: stacks && addToStack,
      summarize: isOpen ? summarize : undefined,
      commitSearchIntent: hasIntents ? () => commitIntent('suggested-query') : undefined,
      commitChatIntent: hasIntents ? () => commitIntent('ask-user-query') : undefined,
      moveUp: isOpen ? () => move(-1) : undefined,
      moveDown: () => move(1),
    };
    const { typeahead: keymap } = buildKeymaps(platform, true);
    dispatchKeyboardShortcut(event.nativeEvent, keymap, handlers, platform);
  };
}

const log = tagged('Omnibox');

/** Our own window does that by itself. That of another application has to be asked. */
function hideLauncher(): void {
  getp('pelloc-window')
    .hide('pelloc-launcher', 'escape')
    .catch((error: unknown) => log.warnRemoteNoPii('Error hiding WQX launcher window', error));
}

/** As if the user had deleted it. It may have been long, and can be brought back only so. */
function eraseText(field: Element | null): void {
  if (field !== document.activeElement) return;
  document.execCommand('selectAll');
  document.execCommand('delete');
}
