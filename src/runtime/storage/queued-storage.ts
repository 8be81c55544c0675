/*
 * Puts a queue of its own before a namespace, so that calls made through one instance run one at a
 * time, in the order in which they were made. The constructor queues the initial values first, so
 * even the earliest read comes after them. Each method returns the promise of its own task, so a
 * failure reaches that caller and later tasks still run.
 */
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from './kv-namespace.ts';
import { SerialQueue } from './serial-queue.ts';

const log = tagged('storage/queued-storage');

/** A namespace whose reads wait for the writes that were started before them. */
export class QueuedStorage implements KvNamespace {
  private readonly namespace: KvNamespace;
  private readonly queue = new SerialQueue();

  /** First writes the given values over what is stored. */
  constructor(namespace: KvNamespace, initialValues: Readonly<Record<string, unknown>> = {}) {
    this.namespace = namespace;
    const written = this.queue.add(async () => {
      for (const [key, value] of Object.entries(initialValues)) await namespace.set(key, value);
    });
    // Nobody else holds this promise, so without a handler a failure would be an unhandled
    // rejection.
    written.catch((error: unknown) => log.warnRemoteNoPii('Failed to write initial values', error));
  }

  get(key: string): Promise<unknown> {
    return this.queue.add(() => this.namespace.get(key));
  }

  set(key: string, value?: unknown): Promise<void> {
    return this.queue.add(() => this.namespace.set(key, value));
  }

  delete(key: string): Promise<void> {
    return this.queue.add(() => this.namespace.delete(key));
  }

  getAll(): Promise<Readonly<Record<string, unknown>> | undefined> {
    return this.queue.add(() => this.namespace.getAll());
  }

  clear(): Promise<void> {
    return this.queue.add(() => this.namespace.clear());
  }
}
