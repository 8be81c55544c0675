import { type RefObject, useEffect, useRef, useState } from 'react';
import { PreviewPerfMark, previewPerfSession } from '../../logging/preview-perf-session.ts';
import { createPlayer, type Player, type PlayerSource } from './player.ts';

/** A player in the element, as long as the preview is there. The sound goes with it. */
export function usePlayer(
  container: RefObject<HTMLElement | null>,
  source: PlayerSource,
): Player | undefined {
  const [player, setPlayer] = useState<Player>();
  // The cloud renews the address each hour; what is playing keeps the one that it began with.
  const first = useRef(source);
  useEffect(() => {
    if (!container.current) return;
    const created = createPlayer(container.current, first.current);
    created.ready(() => previewPerfSession.mark(PreviewPerfMark.FVSDK_VIDEO_PLAYER_READY));
    setPlayer(created);
    return () => created.dispose();
  }, [container]);
  return player;
}
