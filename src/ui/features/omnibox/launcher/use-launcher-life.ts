import { useEffect, useLayoutEffect, useRef } from 'react';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';

/** Whoever comes back sooner finds what they had typed. */
const forgetAfterMs = 3 * 60_000;

const log = tagged('launcher-query');

export interface LauncherLife {
  /** The window has come up. */
  onShow?: () => void;
  /** Another window has the keyboard now. No key of the next visit comes before this. */
  onLeave?: () => void;
  /** The launcher has been away for a while. */
  onForget?: () => void;
}

export function useLauncherLife(life: LauncherLife): void {
  const latest = useRef(life);
  useLayoutEffect(() => {
    latest.current = life;
  });
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    // The service may tell of it late, when the user is back and has begun to type: the page's own event
    // comes in the order of the keys. It also comes when the menu of the field opens, which is no end.
    let isMenuOpen = false;
    let countLeft = 0;
    const events = new AbortController();
    const { signal } = events;
    const noteMenu = ({ type }: Event) => {
      isMenuOpen = type === 'contextmenu';
    };
    const leave = () => {
      if (isMenuOpen) return;
      countLeft += 1;
      latest.current.onLeave?.();
    };
    addEventListener('contextmenu', noteMenu, { signal });
    addEventListener('focus', noteMenu, { signal });
    addEventListener('blur', leave, { signal });
    const forget = async () => {
      // It may have come up without the keyboard.
      const isVisible = await getp('pelloc-window').isVisible('pelloc-launcher');
      if (!isVisible) latest.current.onForget?.();
    };
    const subscription = followStream(() =>
      get('pelloc-window').listenForFocus('pelloc-launcher'),
    ).subscribe((focus) => {
      clearTimeout(timer);
      if (focus === 'focus') return latest.current.onShow?.();
      if (countLeft > 0) countLeft -= 1;
      else latest.current.onLeave?.();
      timer = setTimeout(() => {
        forget().catch((error: unknown) =>
          log.warnRemoteNoPii('Error re-checking window visibility before timeout action:', error),
        );
      }, forgetAfterMs);
    });
    return () => {
      clearTimeout(timer);
      events.abort();
      subscription.unsubscribe();
    };
  }, []);
}
