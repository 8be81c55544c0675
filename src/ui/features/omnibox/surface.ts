import { useLocation } from 'react-router';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { useFeatureEnabled, useFeatureValue } from '#ui/page/flags/use-feature.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';

/** Where an omnibox stands, and what follows from that. */
export interface OmniboxSurface {
  isLauncher: boolean;
  /** The omnibox stands in the search dialog above a page. */
  isModal: boolean;
  isStartPage: boolean;
  /** The omnibox stands on the page of search results, in either window. */
  isOnResults: boolean;
  /**
   * The assistant comes first here: chats and questions are what is offered, and the controls of the
   * chat stand below the text. A start page without them has buttons for its modes there.
   */
  isChatForward: boolean;
  /** What is typed decides whether it is a question or a search. Without this it is a question. */
  hasKeystrokeIntent: boolean;
}

export function useOmniboxSurface({ isModal = false } = {}): OmniboxSurface {
  const { pathname } = useLocation();
  const goesToChat = useFeatureEnabled('vesk_2025_12_17_default_omnibox_to_chat', false);
  const chatControls = useFeatureValue('vesk_assist_2026_02_18_chat_controls', false);
  const isStartPage = pathname === '/' && !isLauncherWindow && !isModal;
  // Until it is known, the page is as it is for nearly everybody.
  const isChatForward = isStartPage && (chatControls === undefined || isFeatureOn(chatControls));
  return {
    isLauncher: isLauncherWindow,
    isModal,
    isStartPage,
    isOnResults: pathname === '/search_results' && !isModal,
    isChatForward,
    hasKeystrokeIntent: isChatForward && !goesToChat,
  };
}

/** Nothing is chosen before the user chooses: Enter sends what is typed. */
export function isSelectionFree(surface: OmniboxSurface): boolean {
  return surface.isChatForward && !surface.hasKeystrokeIntent && !surface.isModal;
}
