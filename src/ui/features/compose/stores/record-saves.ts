interface SavedRecord {
  id: string;
  /** Empty until the cloud has given one. */
  dataId?: string | undefined;
}

interface Waiting<Item> {
  item: Item;
  promise: Promise<Item>;
  resolve: (saved: Item) => void;
  reject: (error: unknown) => void;
}

/**
 * The saves of one record in the cloud: one at a time, and of those that wait only the newest, under the
 * key that the first one got. So many quick changes cost two calls and leave one copy.
 */
export class RecordSaves<Item extends SavedRecord> {
  readonly #send: (item: Item) => Promise<Item>;
  #dataId = '';
  #waiting: Waiting<Item> | undefined;
  #running: Promise<void> | undefined;

  constructor(send: (item: Item) => Promise<Item>) {
    this.#send = send;
  }

  /** Ends with the save that brought this state or a newer one to the cloud. */
  save(item: Item): Promise<Item> {
    this.#waiting = { ...(this.#waiting ?? Promise.withResolvers<Item>()), item };
    const { promise } = this.#waiting;
    this.#running ??= this.#run();
    return promise;
  }

  /** Gives up what waits. The record comes back with its key as soon as nothing can save it any more. */
  async end(item: Item): Promise<Item> {
    this.#waiting?.resolve(item);
    this.#waiting = undefined;
    await this.#running;
    return this.#withKey(item);
  }

  async #run(): Promise<void> {
    while (this.#waiting) {
      const { item, resolve, reject } = this.#waiting;
      this.#waiting = undefined;
      try {
        const saved = await this.#send(this.#withKey(item));
        this.#dataId = saved.dataId || this.#dataId;
        resolve(saved);
      } catch (error) {
        reject(error);
      }
    }
    this.#running = undefined;
  }

  #withKey(item: Item): Item {
    return item.dataId || !this.#dataId ? item : { ...item, dataId: this.#dataId };
  }
}
