import { text as readText, record } from '#api/readers/fields.ts';
import { mergeLines } from '#runtime/text/merge-lines.ts';
import { KeptWork } from '#ui/thread/prompt/kept-work.ts';

interface WrittenInstructions {
  text: string;
  /** The instructions that the user has changed. */
  before: string;
}

export interface UnsavedInstructions {
  text: string;
  /** The application has ended since. */
  isFromBefore: boolean;
}

/** Instructions that are being written by hand stay until the cloud has them, also on the disk. */
export class KeptInstructions {
  /** Whether it is known what an earlier run of the application has left. */
  isReady = false;
  readonly ready: Promise<void>;
  readonly #work: KeptWork;
  #unsaved: WrittenInstructions | undefined;
  #isFromBefore = true;

  constructor(appId: string) {
    this.#work = new KeptWork(`instructions-${appId}`);
    this.ready = this.#work.left.then((left) => {
      const { text, before } = record(left) ?? {};
      const [written, begunWith] = [readText(text), readText(before)];
      if (written !== undefined && begunWith !== undefined) {
        this.#unsaved = { text: written, before: begunWith };
      }
      this.isReady = true;
    });
  }

  /**
   * What isn't saved yet of a version.
   *
   * @param isNewest what was written in an older version goes on in this one.
   */
  find(current: string, isNewest: boolean): UnsavedInstructions | undefined {
    const isFromBefore = this.#isFromBefore;
    this.#isFromBefore = false;
    if (!this.#unsaved) return undefined;
    const { text, before } = this.#unsaved;
    if (before === current) return { text, isFromBefore };
    if (!isNewest) return undefined;
    // The cloud may have had it without our hearing of it.
    const joined = hasChanges(current, this.#unsaved) ? current : mergeLines(before, text, current);
    this.keep(joined, current);
    return joined === current ? undefined : { text: joined, isFromBefore };
  }

  keep(text: string, before: string): void {
    if (text === before) {
      this.#forget();
    } else {
      this.#unsaved = { text, before };
      this.#work.keep(this.#unsaved);
    }
  }

  /** What the user has written since stays. */
  noteSaved(text: string): void {
    if (text === this.#unsaved?.text) this.#forget();
  }

  #forget(): void {
    this.#unsaved = undefined;
    this.#work.forget();
  }
}

function hasChanges(current: string, { text, before }: WrittenInstructions): boolean {
  const [known, old, own] = [current, before, text].map((whole) => new Set(whole.split('\n')));
  if (!known || !old || !own) return false;
  return (
    [...own].every((line) => old.has(line) || known.has(line)) &&
    [...old].every((line) => own.has(line) || !known.has(line))
  );
}

const byAgent = new Map<string, KeptInstructions>();

export function keptInstructionsOf(appId: string): KeptInstructions {
  const kept = byAgent.get(appId) ?? new KeptInstructions(appId);
  byAgent.set(appId, kept);
  return kept;
}
