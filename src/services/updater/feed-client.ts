/*
 * Turns a JSON description of the newest release into a replaced application folder, in three
 * calls that build on each other. checkForUpdates keeps the release if it is newer, downloadUpdate
 * verifies its first file and unpacks it into a `.next` folder, and install renames that folder
 * into place. What one call leaves for the next stands in #release and #isReady. Checks and
 * downloads also tell their course through events$, while install answers through its promise
 * alone.
 */
import { execFile } from 'node:child_process';
import { createHash } from 'node:crypto';
import { createWriteStream } from 'node:fs';
import { mkdir, rename, rm } from 'node:fs/promises';
import { Transform } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { promisify } from 'node:util';
import { type Observable, Subject } from 'rxjs';
import { gt } from 'semver';
import { answerLimits, limitAnswer } from '#api/limited-answer.ts';
import { isRecord } from '#mesh/is-record.ts';

export interface Release {
  version: string;
  /**
   * A url may be relative to the feed's address, sha512 is in base64 and size counts bytes.
   * downloadUpdate takes the first entry and ignores the rest.
   */
  files: readonly { url: string; sha512: string; size: number }[];
}

export type FeedEvent =
  | { type: 'checking-for-update' | 'update-not-available' | 'update-downloaded' }
  | { type: 'update-available'; version: string }
  | { type: 'download-progress'; percent: number }
  | { type: 'error'; error: unknown };

interface Options {
  /** Describes the newest release; its files lie beside it. */
  feedUrl: string;
  /**
   * Has to be a valid semantic version, since gt throws on anything else.
   */
  currentVersion: string;
  /** Folder that an update replaces as a whole. */
  applicationFolder: string;
}

const run = promisify(execFile);

/**
 * Looks for newer versions in a feed, and puts them in the place of this one.
 *
 * A release is the packed application folder. Its size and hash stand in the feed, which is served
 * over an encrypted connection; a file that doesn't match them is never unpacked.
 */
export class FeedClient {
  readonly #options: Options;
  readonly #events = new Subject<FeedEvent>();
  /**
   * Set by a check that found a newer version and cleared by one that didn't; a check that fails
   * leaves it as it was.
   */
  #release: Release | undefined;
  #isReady = false;

  constructor(options: Options) {
    this.#options = options;
  }

  /**
   * Events aren't replayed, so subscribe before the first check.
   */
  get events$(): Observable<FeedEvent> {
    return this.#events;
  }

  /**
   * Resolves with the feed's release even if it isn't newer; callers compare it with isNewer. A
   * failure is both emitted and thrown.
   */
  async checkForUpdates(): Promise<Release> {
    this.#events.next({ type: 'checking-for-update' });
    try {
      const response = await fetch(this.#options.feedUrl);
      if (!response.ok) throw new Error(`The update feed answered ${response.status}`);
      const release = parseRelease(await limitAnswer(response, answerLimits.short).json());
      const { version } = release;
      // Throws if the feed's version isn't a semantic one, which ends in the catch below before
      // #release is touched.
      const isNewer = this.isNewer(version);
      this.#release = isNewer ? release : undefined;
      this.#events.next(
        isNewer ? { type: 'update-available', version } : { type: 'update-not-available' },
      );
      return release;
    } catch (error) {
      this.#events.next({ type: 'error', error });
      throw error;
    }
  }

  isNewer(version: string): boolean {
    // Compares by semver order, not as text: 1.10.0 is newer than 1.9.0, 1.1.0-beta.1 is older
    // than 1.1.0, and an equal version isn't newer.
    return gt(version, this.#options.currentVersion);
  }

  async downloadUpdate(signal: AbortSignal): Promise<void> {
    const [file] = this.#release?.files ?? [];
    if (!file) throw new Error('There is no update to download');
    const folder = this.#nextFolder;
    const archive = `${folder}.tar.gz`;
    try {
      // A folder left from an earlier run would make the mkdir below fail.
      await rm(folder, { recursive: true, force: true });
      // The last part of the feed's path and its query are replaced: `app.tar.gz` beside
      // `/update_check/latest.json?version=1.0.0` becomes `/update_check/app.tar.gz`.
      const response = await fetch(new URL(file.url, this.#options.feedUrl), { signal });
      if (!response.ok || !response.body) throw new Error(`No update file: ${response.status}`);
      const hash = createHash('sha512');
      const check = this.#createCheck(hash, file.size);
      await pipeline(response.body, check, createWriteStream(archive), {
        signal,
      });
      // The hash is complete once the pipeline has ended. A file that is too short passes the
      // length check and is caught here, before tar sees it.
      if (hash.digest('base64') !== file.sha512) {
        throw new Error("The update file isn't the one that the feed describes");
      }
      await mkdir(folder);
      await run('tar', ['-xzf', archive, '-C', folder], { signal });
      this.#isReady = true;
      this.#events.next({ type: 'update-downloaded' });
    } catch (error) {
      await rm(folder, { recursive: true, force: true });
      // A caller that aborted knows about it, so no event is sent; the promise still rejects.
      if (!signal.aborted) this.#events.next({ type: 'error', error });
      throw error;
    } finally {
      await rm(archive, { force: true });
    }
  }

  /** The caller starts the application anew at once: code that isn't loaded yet is gone. */
  async install(): Promise<void> {
    if (!this.#isReady) throw new Error('There is no update to install');
    const { applicationFolder } = this.#options;
    const former = `${applicationFolder}.former`;
    await rm(former, { recursive: true, force: true });
    // Both renames stay within one parent folder, so nothing is copied. Should the second fail,
    // the former folder goes back to its place and the application stays as it was.
    await rename(applicationFolder, former);
    try {
      await rename(this.#nextFolder, applicationFolder);
    } catch (error) {
      await rename(former, applicationFolder);
      throw error;
    }
    await rm(former, { recursive: true, force: true });
  }

  get #nextFolder(): string {
    return `${this.#options.applicationFolder}.next`;
  }

  /** Counts the bytes that pass through, and stops a file that never ends. */
  #createCheck(hash: ReturnType<typeof createHash>, size: number): Transform {
    let received = 0;
    let told = 0;
    return new Transform({
      transform: (chunk: Buffer, _, done) => {
        hash.update(chunk);
        received += chunk.length;
        if (received > size) return done(new Error('The update file is too long'));
        const percent = (received / size) * 100;
        // Emits when the whole percent changes, so at most 100 times a file. With a size of 1000
        // and chunks of 4 bytes, the first gives 0.4, rounded 0, and is silent; the second gives
        // 0.8, rounded 1, and is told.
        if (Math.round(percent) !== told) {
          told = Math.round(percent);
          this.#events.next({ type: 'download-progress', percent });
        }
        done(null, chunk);
      },
    });
  }
}

function parseRelease(value: unknown): Release {
  if (isRecord(value) && typeof value.version === 'string' && Array.isArray(value.files)) {
    const files = value.files.filter(isReleaseFile);
    // One malformed entry rejects the whole release. An empty list passes, and downloadUpdate then
    // finds nothing to fetch.
    if (files.length === value.files.length) return { version: value.version, files };
  }
  throw new Error("The update feed's answer describes no release");
}

function isReleaseFile(value: unknown): value is Release['files'][number] {
  return (
    isRecord(value) &&
    typeof value.url === 'string' &&
    typeof value.sha512 === 'string' &&
    typeof value.size === 'number'
  );
}
