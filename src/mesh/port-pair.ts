import type { EventTargetPort } from './port.ts';

/**
 * Two linked ports within one thread. Unlike those of a `MessageChannel` they keep no process
 * alive and work while a test has stopped the clock.
 */
export function createPortPair(): readonly [PairedPort, PairedPort] {
  const ends = [new PairedPort(), new PairedPort()] as const;
  ends[0].far = ends[1];
  ends[1].far = ends[0];
  return ends;
}

class PairedPort extends EventTarget implements EventTargetPort {
  far: PairedPort | undefined;
  /** What arrived before `start`. */
  private waiting: unknown[] | undefined = [];

  postMessage(message: unknown): void {
    const { far } = this;
    const copy: unknown = structuredClone(message);
    queueMicrotask(() => far?.deliver(copy));
  }

  start(): void {
    queueMicrotask(() => {
      const { waiting = [] } = this;
      this.waiting = undefined;
      for (const message of waiting) this.deliver(message);
    });
  }

  /** Ends both ports, after what was posted before. */
  close(): void {
    const ends = [this, this.far];
    for (const end of ends) {
      if (!end?.far) continue;
      end.far = undefined;
      queueMicrotask(() => end.dispatchEvent(new Event('close')));
    }
  }

  private deliver(message: unknown): void {
    if (this.waiting) this.waiting.push(message);
    else this.dispatchEvent(new MessageEvent('message', { data: message }));
  }
}
