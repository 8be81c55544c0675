export type IdleState = 'BUSY' | 'IDLE';

/** Milliseconds after which what hasn't ended is no longer waited for. */
const networkTimeout = 60_000;

/** Something that the page waits for. Tells when there begins to be some, and when there is none left. */
export abstract class PendingWork {
  didNetworkTimeOut = false;
  readonly #listeners = new Set<(state: IdleState) => void>();
  #timer: ReturnType<typeof setTimeout> | undefined;

  subscribe(listener: (state: IdleState) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  protected abstract forget(): void;

  protected emit(state: IdleState): void {
    for (const listener of this.#listeners) listener(state);
  }

  protected restartTimer(): void {
    this.stopTimer();
    this.#timer = setTimeout(() => {
      this.didNetworkTimeOut = true;
      this.forget();
      this.emit('IDLE');
    }, networkTimeout);
  }

  protected stopTimer(): void {
    clearTimeout(this.#timer);
  }
}

/** Requests. Whoever sends one counts it, and once more when it has been answered. */
export class AjaxIdleObservable extends PendingWork {
  pendingRequests = 0;

  increment(): void {
    this.restartTimer();
    if (this.pendingRequests === 0) this.emit('BUSY');
    this.pendingRequests++;
  }

  decrement(): void {
    this.stopTimer();
    if (this.pendingRequests === 1) this.emit('IDLE');
    else this.restartTimer();
    this.pendingRequests = Math.max(0, this.pendingRequests - 1);
  }

  protected override forget(): void {
    this.pendingRequests = 0;
  }
}

/** Images, style sheets, scripts and frames that are being loaded. */
export class ResourceLoadingIdleObservable extends PendingWork {
  readonly pendingResources = new Set<Element>();

  add(element: Element): void {
    if (!isLoading(element)) return;
    this.restartTimer();
    if (this.pendingResources.size === 0) this.emit('BUSY');
    this.pendingResources.add(element);
  }

  remove(element: Element): void {
    if (!this.pendingResources.delete(element)) return;
    this.stopTimer();
    if (this.pendingResources.size === 0) this.emit('IDLE');
    else this.restartTimer();
  }

  protected override forget(): void {
    this.pendingResources.clear();
  }
}

function isLoading(element: Element): boolean {
  if (element instanceof HTMLImageElement) return Boolean(element.src) && !element.complete;
  if (element instanceof HTMLLinkElement) return Boolean(element.href);
  if (element instanceof HTMLScriptElement) return Boolean(element.src);
  if (!(element instanceof HTMLIFrameElement)) return false;
  return Boolean(element.src) && element.src !== 'about:blank';
}
