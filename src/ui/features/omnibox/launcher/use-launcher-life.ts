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
  /** Another window has the keyboard now. */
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
      latest.current.onLeave?.();
      timer = setTimeout(() => {
        forget().catch((error: unknown) =>
          log.warnRemoteNoPii('Error re-checking window visibility before timeout action:', error),
        );
      }, forgetAfterMs);
    });
    return () => {
      clearTimeout(timer);
      subscription.unsubscribe();
    };
  }, []);
}
