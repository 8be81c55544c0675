import { useStore } from 'jotai';
import { useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';

const log = tagged('chat-composer');
/** Milliseconds between two writes while somebody types. */
const keepPaceMs = 250;

/**
 * Keeps what is written and not sent on the disk, and brings it back after a restart.
 *
 * @param isInNewChat whoever begins a chat is to find it again.
 */
export function useKeptPrompt(
  conversationId: string,
  { isTemporary, isInNewChat }: { isTemporary: boolean; isInNewChat: boolean },
): void {
  const store = useStore();
  const keepText = useStableCallback((text: string) => {
    getp('conversation')
      .keepUnsentPrompt(conversationId, text, isInNewChat)
      .catch((error: unknown) => log.warnRemoteNoPii('An unsent text could not be kept', error));
  });
  useEffect(() => {
    if (isTemporary) return keepText('');
    const textAtom = unsentTextAtom(conversationId);
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isTouched = false;
    const keep = () => {
      clearTimeout(timer);
      timer = undefined;
      keepText(store.get(textAtom));
    };
    const unsubscribe = store.sub(textAtom, () => {
      isTouched = true;
      // What has been sent must not stand in the field again.
      if (store.get(textAtom) === '') keep();
      else timer ??= setTimeout(keep, keepPaceMs);
    });
    // Another window may have handed it over.
    if (store.get(textAtom)) keep();
    getp('conversation')
      .getUnsentPrompt(conversationId)
      .then(
        (text) => !isTouched && text && store.set(textAtom, (written) => written || text),
        (error: unknown) => log.warnRemoteNoPii('An unsent text could not be read', error),
      );
    return () => {
      unsubscribe();
      if (timer) keep();
    };
  }, [store, conversationId, isTemporary, keepText]);
  // A chat that is opened again isn't there at first: only then is it known whether anything was said in it.
  useEffect(() => {
    const text = store.get(unsentTextAtom(conversationId));
    if (isInNewChat && !isTemporary && text) keepText(text);
  }, [store, conversationId, isTemporary, isInNewChat, keepText]);
}
