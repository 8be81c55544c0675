import { isApiResponseError } from '#api/api-response-error.ts';
import type { Stack } from '#api/records/stack.ts';
import { isStackOwner } from '#stack-model/stack.ts';
import type { NewStack } from './contract.ts';
import type { StackLoader } from './stack-loader.ts';
import type { StacksCache } from './stacks-cache.ts';

export interface Attempt {
  stack: NewStack;
  /** Names the edit that needed the stack. The next try may give the stack another name. */
  requestId: string;
  /** Milliseconds since the epoch. */
  startedMs: number;
  /** Where the user's stacks were stored then, if that was known. */
  knownIds: ReadonlySet<string> | undefined;
}

/** Milliseconds in which the same wish is taken for another try. */
const retryTimeMs = 10 * 60_000;

/**
 * Stacks that the cloud may have made although it answered with an error, or not at all. Its route takes
 * nothing that would tell a second try from a second stack, so it is looked for before that.
 */
export class UnansweredCreations {
  readonly #options: { store: StacksCache; loader: StackLoader };
  #attempts: readonly Attempt[] = [];

  constructor(options: { store: StacksCache; loader: StackLoader }) {
    this.#options = options;
  }

  async begin(stack: NewStack, requestId: string): Promise<Attempt> {
    const stacks = await this.#options.store.getStacks();
    const knownIds = stacks && new Set(stacks.flatMap(({ namespace_id }) => namespace_id ?? []));
    return { stack, requestId, startedMs: Date.now(), knownIds };
  }

  /** Call it with what a creation failed with. */
  note(attempt: Attempt, error: unknown): void {
    // What was refused doesn't exist.
    if (isApiResponseError(error) && error.status < 500) return;
    this.#attempts = [...this.#attempts, attempt];
  }

  /**
   * The stack of an earlier try. Fails when the cloud doesn't tell: a second one would stay.
   *
   * @param otherIds Where stacks are stored that other wishes have made: two may have the same name.
   */
  async find({ requestId }: Attempt, otherIds: ReadonlySet<string>): Promise<Stack | undefined> {
    const now = Date.now();
    this.#attempts = this.#attempts.filter(({ startedMs }) => now - startedMs < retryTimeMs);
    const earlier = this.#attempts.find((attempt) => attempt.requestId === requestId);
    if (!earlier) return undefined;
    const made = await this.#look(earlier, otherIds);
    this.#attempts = this.#attempts.filter((attempt) => attempt !== earlier);
    return made;
  }

  /** One of an earlier run, or of a time so long ago that only its start is known. */
  findSince(
    stack: NewStack,
    startedMs: number,
    otherIds: ReadonlySet<string>,
  ): Promise<Stack | undefined> {
    return this.#look({ stack, startedMs, knownIds: undefined }, otherIds);
  }

  async #look(
    { stack, knownIds, startedMs }: Omit<Attempt, 'requestId'>,
    otherIds: ReadonlySet<string>,
  ): Promise<Stack | undefined> {
    const { loader } = this.#options;
    const { stacks } = await loader.listChanges();
    const isNew = ({ namespace_id = '', max_hlc_micros = 0 }: Stack) =>
      !otherIds.has(namespace_id) &&
      (knownIds ? !knownIds.has(namespace_id) : max_hlc_micros >= startedMs * 1000);
    const namespaceIds = stacks.filter(isNew).flatMap(({ namespace_id }) => namespace_id ?? []);
    if (namespaceIds.length === 0) return undefined;
    const { stacks: fresh } = await loader.query({ namespaceIds });
    return fresh.find(
      (one) =>
        isStackOwner(one) &&
        one.stack_data?.name === stack.name.trim() &&
        // Clocks differ: it only counts where nothing else tells what is new.
        (knownIds !== undefined || (one.created_time_utc_ms ?? 0) >= startedMs),
    );
  }
}
