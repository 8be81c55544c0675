import { useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { draftVersionsOf } from '#ui/features/compose/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useEndOnEscape } from '#ui/shell/state/use-end-on-escape.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import type { Chat } from '../chat-part.ts';
import { forgetLastOpen } from './use-opening.ts';

/**
 * A chat of which nothing is kept: it ends when the user leaves it. They decide so before anything has
 * been said.
 */
export function useTemporaryChat(
  { conversationId, messageOptions, setMessageOptions, focusInput }: Chat,
  isEmpty: boolean,
): { isTemporary: boolean; toggleTemporary: (() => void) | undefined } {
  const isTemporary = messageOptions.skipPersistence ?? false;
  const isOffered = useFeatureEnabled('vesk_2025_06_13_assist_incognito_mode', false);
  const toggle = useStableCallback(() =>
    setMessageOptions(({ skipPersistence, ...options }) =>
      skipPersistence ? options : { ...options, skipPersistence: true },
    ),
  );
  // Elsewhere Escape leads to the start page. Nobody would find this chat again.
  useEndOnEscape(focusInput, isTemporary && !isEmpty);
  useEffect(() => {
    if (isTemporary && !isEmpty) draftVersionsOf(conversationId).stayInMemory();
  }, [conversationId, isTemporary, isEmpty]);
  const end = useStableCallback(() => {
    if (!isTemporary) return;
    forgetLastOpen(conversationId);
    getp('conversation')
      .deleteConversations([conversationId])
      // The cloud has never heard of it.
      .catch(() => {});
  });
  useEffect(() => {
    window.addEventListener('pagehide', end);
    return () => {
      window.removeEventListener('pagehide', end);
      end();
    };
  }, [end]);
  return { isTemporary, toggleTemporary: isOffered && isEmpty ? toggle : undefined };
}
