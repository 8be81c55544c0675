import { type PointerEvent, useRef } from 'react';
import { type Player, startPlaying } from '../player/player.ts';

/**
 * For an element as long as the recording: a press goes there, and the pointer is followed until its release,
 * wherever that happens. Meanwhile the recording rests.
 */
export function useScrubbing(player: Player) {
  const wasPlaying = useRef<boolean>(undefined);
  const seek = (event: PointerEvent<HTMLElement>) => {
    const share = shareAt(event);
    player.currentTime(share * (player.duration() || 0));
  };
  const stop = () => {
    if (wasPlaying.current && !player.isDisposed()) startPlaying(player);
    wasPlaying.current = undefined;
  };
  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      if (event.button !== 0) return;
      event.currentTarget.setPointerCapture(event.pointerId);
      wasPlaying.current = !player.paused();
      player.pause();
      seek(event);
    },
    onPointerMove(event: PointerEvent<HTMLElement>) {
      if (wasPlaying.current !== undefined) seek(event);
    },
    onLostPointerCapture: stop,
  };
}

/** From 0 at the start of the element to 1 at its end. */
export function shareAt({ currentTarget, clientX }: PointerEvent<HTMLElement>): number {
  const { left, width } = currentTarget.getBoundingClientRect();
  return width > 0 ? Math.min(1, Math.max(0, (clientX - left) / width)) : 0;
}
