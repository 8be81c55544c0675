/*
 * Works out from two flags and the stored choice whether web search is on, and keeps a new choice
 * through the shared cache entry.
 */
import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import { chatPreferences } from '#ui/features/chat/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useKeepChoice } from './use-keep-choice.ts';

/** Whether the assistant may search the web without being asked to. */
export function useWebSearchToggle() {
  const isOffered = useFeatureEnabled('vesk_assist_2026_02_23_show_implicit_web_chat_toggle');
  const isOnByDefault = useFeatureEnabled('vesk_2026_03_02_default_chat_web_search');
  const { data: stored } = useQuery(chatPreferences.isWebSearchEnabled);
  const keepChoice = useKeepChoice();
  // A stored false wins over a default of true: the default counts while the stored value is null
  // or undefined. Without the offer the result is false, whatever was kept.
  const isWebSearchActive = isOffered && (stored ?? isOnByDefault);
  return {
    isOffered,
    isWebSearchActive,
    toggleWebSearch() {
      const value = !isWebSearchActive;
      void keepChoice<boolean>({
        queryKey: chatPreferences.isWebSearchEnabled.queryKey,
        value,
        save: () => getp('conversation').saveIsWebSearchEnabled(value),
        load: () => getp('conversation').loadIsWebSearchEnabled(),
      });
    },
  };
}
