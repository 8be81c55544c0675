import { createContext, type RefObject, useCallback, useContext } from 'react';

/** What can be asked of a conversation that is on the screen. */
export interface ThreadHandle {
  focusPrompt: () => void;
  /**
   * For a conversation that has just come: by then the user may be writing somewhere else, such as a name in the
   * navigation, and the rest of it has to go there.
   */
  takeFreeKeyboard: () => void;
  /**
   * Gives the keyboard to the field if it is nowhere: what the user has pressed may be gone. Does nothing in a
   * conversation that they haven't used yet.
   */
  keepKeyboard: () => void;
  /** Draws the earlier messages too, which otherwise come as the user gets near them. */
  showAll: () => void;
}

export interface PromptHandle {
  focus: () => void;
  hasText: () => boolean;
}

/** How a conversation reaches the field in its footer, without its page in between. */
export const PromptRefContext = createContext<RefObject<PromptHandle | null> | undefined>(
  undefined,
);

/** For what stands in a conversation: the user goes on at the field. */
export function useFocusPrompt(): () => void {
  const promptRef = useContext(PromptRefContext);
  return useCallback(() => promptRef?.current?.focus(), [promptRef]);
}
