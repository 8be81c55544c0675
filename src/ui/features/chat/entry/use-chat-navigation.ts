import { useMemo } from 'react';
import { useNavigate } from 'react-router';
import type { ChatLaunchRequest, ChatNavigationState } from '#chat-model/launch-request.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import { chatRoute, conversationRoute } from './chat-route.ts';

export interface ChatNavigation {
  chatRoute: typeof chatRoute;
  conversationRoute: typeof conversationRoute;
  /** Goes to a place in this window: the launcher would hand others to the main one. */
  navigate: (
    path: string,
    options?: { state?: ChatNavigationState; replace?: boolean },
  ) => void | Promise<void>;
}

export function useChatNavigation(): ChatNavigation {
  const navigate = useNavigate();
  return useMemo(
    () => ({
      chatRoute,
      conversationRoute,
      navigate: (path, { state, replace = false } = {}) =>
        navigate(path, {
          replace,
          state: isLauncherWindow ? { ...state, doNotIntercept: true } : state,
        }),
    }),
    [navigate],
  );
}

/** Opens a new chat with what it begins with, from anywhere in either window. */
export function useLaunchChat(): (request: ChatLaunchRequest) => void {
  const navigate = useNavigate();
  const isInLauncher = useFeatureEnabled('vesk_2025_12_26_chat_in_launcher', false);
  return (request) =>
    void navigate(chatRoute, {
      state: {
        ...request,
        reset: true,
        ...(isLauncherWindow && isInLauncher && { doNotIntercept: true }),
      },
    });
}
