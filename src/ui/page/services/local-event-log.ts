import { map, type Observable, Subject } from 'rxjs';
import type { LocalQepEvent, QepEvent } from '#services/product-logging/contract.ts';

/** More would only fill the memory: developers look at what just happened. */
const maxLength = 500;

const changes = new Subject<void>();
let entries: LocalQepEvent[] = [];

/** What this page has sent, newest first, for developers. */
export const localEventLog = {
  /** Takes the events in the order in which they happened. */
  add(events: readonly QepEvent[]): void {
    const added = events.map((event) => ({
      ...event,
      time: Date.now(),
      eventId: crypto.randomUUID(),
    }));
    entries = [...added.reverse(), ...entries].slice(0, maxLength);
    changes.next();
  },
  get: (): LocalQepEvent[] => [...entries],
  /** Gives the whole log after each change. */
  observe: (): Observable<LocalQepEvent[]> => changes.pipe(map(() => [...entries])),
  clear(): void {
    entries = [];
    changes.next();
  },
};
