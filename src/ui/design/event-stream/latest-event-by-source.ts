import { useEffect, useRef, useState } from 'react';
import type { Observable } from 'rxjs';

export interface SourceEvent {
  uuid: string;
  source: string;
}

type LatestBySource<Event> = Readonly<Record<string, Event | undefined>>;

const always = () => true;

/**
 * The latest event of a stream, for as long as the component is there: of one source, of any
 * source when none is named, or a record with the latest of each source in a list.
 */
export function useLatestEventBySource<Event extends SourceEvent>(
  listen: () => Observable<Event | null | undefined>,
  sources: readonly string[],
  isEnabled?: () => boolean,
): LatestBySource<Event>;
export function useLatestEventBySource<Event extends SourceEvent>(
  listen: () => Observable<Event | null | undefined>,
  source?: string,
  isEnabled?: () => boolean,
): Event | undefined;
export function useLatestEventBySource<Event extends SourceEvent>(
  listen: () => Observable<Event | null | undefined>,
  sources?: string | readonly string[],
  isEnabled: () => boolean = always,
): LatestBySource<Event> | Event | undefined {
  const [latest, setLatest] = useState<LatestBySource<Event>>({});
  // A list is often written anew in each render.
  const sourcesKey = JSON.stringify(sources);
  const wanted = useRef(sources);
  useEffect(() => {
    wanted.current = sources;
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for the sources
  useEffect(() => {
    if (!isEnabled()) return;
    const subscription = listen().subscribe((event) => {
      const names = wanted.current;
      if (!event || (names !== undefined && ![names].flat().includes(event.source))) return;
      const place = names === undefined ? anySource : event.source;
      setLatest((current) =>
        current[place]?.uuid === event.uuid ? current : { ...current, [place]: event },
      );
    });
    return () => subscription.unsubscribe();
  }, [listen, sourcesKey, isEnabled]);

  if (sources === undefined) return latest[anySource];
  if (typeof sources === 'string') return latest[sources];
  return Object.fromEntries(sources.map((source) => [source, latest[source]]));
}

/** Where the latest event stands when no source is named. */
const anySource = '';

export { useLatestEventBySource as latestEventBySource };
