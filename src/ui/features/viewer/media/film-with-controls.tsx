import { useEffect, useRef } from 'react';
import { createPlayer } from './player/player.ts';

export interface FilmWithControlsProps {
  /** Of the film, or of the list of its qualities. */
  source: string;
  /** While nothing is played. */
  poster?: string | undefined;
  label: string;
  className?: string;
}

/** A film with the browser's own controls, for places outside of the viewer. It fills its element. */
export function FilmWithControls({ source, poster, label, className }: FilmWithControlsProps) {
  const ref = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const container = ref.current;
    if (!container) return;
    const player = createPlayer(container, { address: source, isAudio: false, label });
    const film = container.querySelector('video');
    if (film) film.controls = true;
    return () => player.dispose();
  }, [source, label]);
  useEffect(() => {
    const film = ref.current?.querySelector('video');
    if (film && poster) film.poster = poster;
  }, [poster]);
  return <div ref={ref} className={className} />;
}
