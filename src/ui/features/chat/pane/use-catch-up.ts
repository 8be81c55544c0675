import { useEffect } from 'react';
import { getp } from '#mesh/services.ts';

/** Whoever opens a chat or comes back to the window sees what was said on other devices meanwhile. */
export function useCatchUp(conversationId: string): void {
  useEffect(() => {
    const catchUp = () => void getp('conversation').catchUpConversation(conversationId);
    catchUp();
    window.addEventListener('focus', catchUp);
    return () => window.removeEventListener('focus', catchUp);
  }, [conversationId]);
}
