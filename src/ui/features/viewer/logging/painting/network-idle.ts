/*
 * Joins two kinds of waiting, counted requests and elements that load, into one busy or idle
 * state. Each part reports its own changes to `#update`, which passes on only those that change
 * the whole. Requests are counted by whoever sends them, while elements are found by watching the
 * document, and only as long as somebody has called `watchPage`. One shared instance serves the
 * page, so that requests counted anywhere reach whoever listens to it.
 */
import {
  AjaxIdleObservable,
  type IdleState,
  type PendingWork,
  ResourceLoadingIdleObservable,
} from './pending-work.ts';

/** Whether the page still loads anything. */
export class NetworkIdleObservable {
  readonly #requests = new AjaxIdleObservable();
  readonly #resources = new ResourceLoadingIdleObservable();
  /**
   * Holds the parts that are busy, not single requests or elements; those are counted inside the
   * parts.
   */
  readonly #busy = new Set<PendingWork>();
  readonly #listeners = new Set<(state: IdleState) => void>();

  constructor() {
    for (const part of [this.#requests, this.#resources]) {
      part.subscribe((state) => this.#update(part, state));
    }
  }

  get isIdle(): boolean {
    return this.#busy.size === 0;
  }

  get didNetworkTimeOut(): boolean {
    return this.#requests.didNetworkTimeOut || this.#resources.didNetworkTimeOut;
  }

  /**
   * The parts only ever set these flags, so a new measurement has to clear them or it would report
   * an earlier timeout.
   */
  resetDidNetworkTimeOut(): void {
    this.#requests.didNetworkTimeOut = false;
    this.#resources.didNetworkTimeOut = false;
  }

  incrementAjaxCount(): void {
    this.#requests.increment();
  }

  decrementAjaxCount(): void {
    this.#requests.decrement();
  }

  subscribe(listener: (state: IdleState) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  /** Follows what is added to the page. Gives what ends that. */
  watchPage(): () => void {
    const loaded = 'script, link, img, iframe';
    const observer = new MutationObserver((records) => {
      for (const node of records.flatMap(({ addedNodes }) => [...addedNodes])) {
        if (!(node instanceof Element)) continue;
        const added = node.matches(loaded) ? [node] : node.querySelectorAll('img');
        for (const element of added) this.#resources.add(element);
      }
    });
    observer.observe(document, { childList: true, subtree: true });
    const end = ({ target }: Event) => {
      if (target instanceof Element) this.#resources.remove(target);
    };
    // Load and error events of elements don't bubble; only the capture phase brings them to the
    // document. A failed load ends the waiting too.
    document.addEventListener('load', end, true);
    document.addEventListener('error', end, true);
    return () => {
      observer.disconnect();
      document.removeEventListener('load', end, true);
      document.removeEventListener('error', end, true);
    };
  }

  #update(part: PendingWork, state: IdleState): void {
    // Has to be read before the set changes. If a request ends while an image still loads, the set
    // shrinks from 2 to 1, the state stays busy and nobody is told.
    const wasIdle = this.isIdle;
    if (state === 'IDLE') this.#busy.delete(part);
    else this.#busy.add(part);
    if (this.isIdle === wasIdle) return;
    for (const listener of this.#listeners) listener(this.isIdle ? 'IDLE' : 'BUSY');
  }
}

let ofPage: NetworkIdleObservable | undefined;

export function getNetworkIdleObservable(): NetworkIdleObservable {
  ofPage ??= new NetworkIdleObservable();
  return ofPage;
}

/** A request that counts until it has been answered. */
export async function countRequest<Answer>(request: Promise<Answer>): Promise<Answer> {
  const network = getNetworkIdleObservable();
  network.incrementAjaxCount();
  try {
    // The `await` keeps the request counted until it settles; returning the bare promise would run
    // `finally` at once. A rejection is counted down as well and still reaches the caller.
    return await request;
  } finally {
    network.decrementAjaxCount();
  }
}
