import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';

/** Whether chats can be pinned to the top of the history. */
export function useCanPin(): boolean {
  return useFeatureEnabled('vesk_2026_02_26_conversation_pinning', false);
}
