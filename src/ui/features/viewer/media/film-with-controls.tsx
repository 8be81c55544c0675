import { useEffect, useRef } from 'react';
import { ifReachable } from '../queries/find-recording.ts';
import { keepConnected } from './player/keep-connected.ts';
import { createPlayer } from './player/player.ts';

export interface FilmWithControlsProps {
  /** Of the film, or of the list of its qualities. A film that plays keeps the one that it began with. */
  source: string;
  /** Where it is now, for when the connection was lost. Addresses end after an hour. */
  findSource: () => Promise<string | undefined>;
  /** The address of a picture that is shown until the film plays. */
  poster?: string | undefined;
  label: string;
  className?: string;
}

/** A film with the browser's own controls, for places outside of the viewer. It fills its element. */
export function FilmWithControls({
  source,
  findSource,
  poster,
  label,
  className,
}: FilmWithControlsProps) {
  const ref = useRef<HTMLDivElement>(null);
  const first = useRef({ source, findSource });
  useEffect(() => {
    const container = ref.current;
    if (!container) return;
    const { source: address, findSource: find } = first.current;
    const player = createPlayer(container, { address, isAudio: false, label });
    const film = container.querySelector('video');
    if (film) film.controls = true;
    const findAddress = async () => ifReachable(await find().catch(() => undefined));
    const disconnect = keepConnected(player, { findAddress, onChange() {} });
    return () => {
      disconnect();
      player.dispose();
    };
  }, [label]);
  useEffect(() => {
    const film = ref.current?.querySelector('video');
    if (film && poster) film.poster = poster;
  }, [poster]);
  return <div ref={ref} className={className} />;
}
