/*
 * Holds at most one fault for each target and plays it out on the requests that arrive there.
 * `apply` stands between a request and its handler, `answer`: `#take` picks the fault and counts
 * it down, then `answer` runs at once, late, or not at all, or has its result thrown away or cut
 * short by `breakOff`.
 */
import { setTimeout } from 'node:timers/promises';
import { CloudError } from '../cloud-error.ts';
import type { Fault, FaultTarget } from './fault.ts';

/** The faults that are set now, and what they do to a request. */
export class Faults {
  readonly #faults = new Map<string, Fault>();

  /** Replaces the one that the target has. */
  set(target: FaultTarget, fault: Fault): void {
    this.#faults.set(target, fault);
  }

  clear(): void {
    this.#faults.clear();
  }

  async apply(
    target: string,
    request: Request,
    signal: AbortSignal,
    answer: () => Promise<Response>,
  ): Promise<Response> {
    const fault = await this.#take(target, request);
    switch (fault?.kind) {
      case undefined:
        return answer();
      case 'delay':
        // An abort rejects the wait, so `answer` does not run for a caller who has gone.
        await setTimeout(fault.milliseconds, undefined, { signal });
        return answer();
      case 'hang':
        return new Promise((_, reject) => {
          signal.addEventListener('abort', () => reject(signal.reason), { once: true });
        });
      case 'refuse': {
        // Waits for the answer so that the work is done before the refusal, then cancels the body,
        // which nobody will read.
        if (fault.afterStoring) await (await answer()).body?.cancel();
        throw new CloudError(fault.tag, fault.status, {}, fault.userMessage);
      }
      case 'break':
        return breakOff(await answer(), fault.afterChunks ?? 0);
    }
  }

  async #take(target: string, request: Request): Promise<Fault | undefined> {
    const about = this.#faults.get(target)?.about;
    // Reads a clone, since a body can be read only once and the handler still needs it.
    if (about && !Buffer.from(await request.clone().arrayBuffer()).includes(about)) return;
    // Looked up again because another request may have used up the fault during the wait. No wait
    // follows, so one use can't be counted twice.
    const fault = this.#faults.get(target);
    if (fault?.times !== undefined) {
      if (fault.times <= 1) this.#faults.delete(target);
      else this.#faults.set(target, { ...fault, times: fault.times - 1 });
    }
    return fault;
  }
}

function breakOff(response: Response, afterChunks: number): Response {
  // With 1, the first chunk passes whole, the second by half, and the third raises the error. Half
  // of 5 bytes is 3.
  let left = afterChunks;
  const cut = new TransformStream<Uint8Array, Uint8Array>({
    transform(chunk, controller) {
      if (left > 0) controller.enqueue(chunk);
      else if (left === 0) controller.enqueue(chunk.subarray(0, Math.ceil(chunk.length / 2)));
      else controller.error(new Error('Broken off on demand'));
      left -= 1;
    },
    // A body that ends before the cut fails here instead of ending normally.
    flush: (controller) => controller.error(new Error('Broken off on demand')),
  });
  return new Response(response.body?.pipeThrough(cut), response);
}
