import { getp } from '#mesh/services.ts';
import { coalesceRuns } from '#runtime/coalesce-runs.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('kept-work');

/**
 * Has what is filled in or being made on the disk as well, so that it outlasts a crash. It has to be JSON, and
 * lies there until `forget`.
 */
export class KeptWork {
  /** What an earlier run of the application has left. Another version may have written it. */
  readonly left: Promise<unknown>;
  readonly #fieldId: string;
  #latest: object | undefined;

  /** @param fieldId has to be the same after a restart. */
  constructor(fieldId: string) {
    this.#fieldId = fieldId;
    this.left = this.#read();
  }

  keep(work: object): void {
    this.#latest = work;
    void this.#save();
  }

  forget(): void {
    this.#latest = undefined;
    void this.#save();
  }

  async #read(): Promise<unknown> {
    try {
      const { written } = await getp('unsent-texts').readText(this.#fieldId);
      return written ? JSON.parse(written) : undefined;
    } catch (error) {
      log.errorRemoteNoPii('What was filled in could not be read', error);
      return undefined;
    }
  }

  readonly #save = coalesceRuns(async () => {
    // Before that, it would take the place of what is there.
    await this.left;
    const written = this.#latest ? JSON.stringify(this.#latest) : '';
    try {
      await getp('unsent-texts').keepText(this.#fieldId, { written, sent: '' });
    } catch (error) {
      log.errorRemoteNoPii('What is filled in is lost with the window', error);
    }
  });
}
