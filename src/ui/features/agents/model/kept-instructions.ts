import { record } from '#api/readers/fields.ts';
import { mergeLines } from '#runtime/text/merge-lines.ts';
import { KeptWork } from '#ui/thread/prompt/kept-work.ts';

/** Instructions that are being written by hand lie on the disk as well, until the cloud has them. */
export class KeptInstructions {
  /** Resolves when what an earlier run of the application has left can be taken. */
  readonly ready: Promise<void>;
  isTaken = false;
  readonly #work: KeptWork;
  #left: Readonly<Record<string, unknown>> | undefined;
  #latest: string | undefined;

  constructor(appId: string) {
    this.#work = new KeptWork(`instructions-${appId}`);
    this.ready = this.#work.left.then((left) => {
      this.#left = record(left);
    });
  }

  /** What was left, joined with the instructions as they are now. Only the first caller gets it. */
  takeLeft(current: string): string | undefined {
    const { text, before } = this.#left ?? {};
    this.#left = undefined;
    this.isTaken = true;
    if (typeof text !== 'string' || typeof before !== 'string') return undefined;
    const joined = mergeLines(before, text, current);
    this.keep(joined, current);
    return joined === current ? undefined : joined;
  }

  /** @param before the instructions that the user is changing. */
  keep(text: string, before: string): void {
    this.#latest = text;
    if (text === before) this.#work.forget();
    else this.#work.keep({ text, before });
  }

  /** What the user has written since stays. */
  noteSaved(text: string): void {
    if (text === this.#latest) this.#work.forget();
  }
}

const known = new Map<string, KeptInstructions>();

export function keptInstructionsOf(appId: string): KeptInstructions {
  const kept = known.get(appId) ?? new KeptInstructions(appId);
  known.set(appId, kept);
  return kept;
}
