import { createHash } from 'node:crypto';
import type { Store } from '../store/store.ts';

export interface Release {
  version: string;
  /** ISO text. */
  releaseDate: string;
  files: ReleaseFile[];
}

interface ReleaseFile {
  /** Below the address of the feed. */
  url: string;
  /** Base64. */
  sha512: string;
  /** Bytes. */
  size: number;
}

/** The newest release of each channel, with its file. */
export class Releases {
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
    store.database.exec(
      'CREATE TABLE IF NOT EXISTS release_files (name TEXT PRIMARY KEY, contents BLOB NOT NULL)',
    );
  }

  /** @param sha512 another one than that of the contents, for a release that was tampered with. */
  publish(channel: string, version: string, contents: Uint8Array, sha512?: string): Release {
    const name = `${channel}-${version}.tar.gz`;
    this.#store.database
      .prepare('INSERT OR REPLACE INTO release_files VALUES (?, ?)')
      .run(name, contents);
    const hash = sha512 ?? createHash('sha512').update(contents).digest('base64');
    const release = {
      version,
      releaseDate: new Date().toISOString(),
      files: [{ url: name, sha512: hash, size: contents.length }],
    };
    this.#store.records<Release>('release').put(channel, release);
    return release;
  }

  newest(channel: string): Release | undefined {
    return this.#store.records<Release>('release').get(channel)?.value;
  }

  readFile(name: string): Uint8Array<ArrayBuffer> | undefined {
    const row = this.#store.database
      .prepare('SELECT contents FROM release_files WHERE name = ?')
      .get(name);
    return row?.contents instanceof Uint8Array ? new Uint8Array(row.contents) : undefined;
  }
}
