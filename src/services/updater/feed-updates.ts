import type { Subscription } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { FeedClient, FeedEvent, Release } from './feed-client.ts';

export type UpdateFeed = Pick<
  FeedClient,
  'events$' | 'checkForUpdates' | 'downloadUpdate' | 'install' | 'isNewer'
>;

interface Options {
  createFeed(updaterId: string | undefined): UpdateFeed;
  /** Whether another program keeps the application up to date on this system. */
  hasOtherUpdater: boolean;
  /** False when run from sources: an update would take the place of a developer's own files. */
  canInstall: boolean;
  quitForInstall(install: () => Promise<void>): void;
  /** The user has asked for the update, and was told that it is coming. */
  downloadFailed(): void;
}

const logger = tagged('updater/feed');
const metrics = createMetrics('pelloc_feed_updater');

/** Keeps the application up to date from a feed of releases. */
export class FeedUpdates {
  readonly #options: Options;
  #areChecksDisabled: boolean;
  #updaterId: string | undefined;
  #feed!: UpdateFeed;
  #subscription: Subscription | undefined;
  #download: AbortController | undefined;
  /** Whether the user waits for what the latest check finds. */
  #isAskedFor = false;
  /** Settles when the latest download has tidied up: all use the same place on disk. */
  #downloadEnd: Promise<void> = Promise.resolve();
  #pendingCheck: Promise<Release | undefined> | undefined;

  constructor(options: Options, areChecksDisabled: boolean) {
    this.#options = options;
    this.#areChecksDisabled = areChecksDisabled;
    this.setUpdaterId(undefined);
  }

  get isInUse(): boolean {
    return !this.#areChecksDisabled && !this.#options.hasOtherUpdater;
  }

  isNewer(version: string): boolean {
    return this.#feed.isNewer(version);
  }

  setChecksDisabled(areDisabled: boolean): void {
    this.#areChecksDisabled = areDisabled;
    logger.infoRemoteNoPii('setting update checks disabled to:', areDisabled);
  }

  setUpdaterId(updaterId: string | undefined): void {
    this.#updaterId = updaterId;
    this.#subscription?.unsubscribe();
    this.#feed = this.#options.createFeed(updaterId);
    this.#subscription = this.#feed.events$.subscribe((event) => this.#handle(event));
  }

  /** Undefined when nothing was checked or the feed gave no answer. */
  async check(isForced: boolean): Promise<Release | undefined> {
    if (!isForced && !this.isInUse) return undefined;
    if (this.#download) {
      logger.warnRemoteNoPii('download in progress, aborting');
      this.#download.abort();
    }
    if (this.#pendingCheck) {
      this.setUpdaterId(this.#updaterId);
      logger.warnRemoteNoPii('manifest fetch still in progress since last run!');
    }
    this.#isAskedFor = isForced;
    const check = this.#feed.checkForUpdates().catch(() => undefined);
    this.#pendingCheck = check;
    const release = await check;
    if (this.#pendingCheck === check) this.#pendingCheck = undefined;
    return release;
  }

  #handle(event: FeedEvent): void {
    switch (event.type) {
      case 'checking-for-update':
        logger.infoRemoteNoPii('checking for update');
        metrics.recordCountRemote(event.type);
        break;
      case 'update-available':
        logger.debugRemoteNoPii('update available');
        if (this.#options.canInstall) void this.#startDownload();
        break;
      case 'update-not-available':
        logger.infoRemoteNoPii('update not available');
        metrics.recordCountRemote(event.type);
        break;
      case 'download-progress':
        logProgress(event.percent);
        break;
      case 'update-downloaded': {
        this.#download = undefined;
        logger.debugRemoteNoPii('update downloaded');
        logger.infoRemoteNoPii('quitting and updating');
        metrics.recordCountRemote('quit-and-install');
        const feed = this.#feed;
        this.#options.quitForInstall(() => feed.install());
        break;
      }
      case 'error':
        logger.warnRemoteNoPii('encountered an error', event.error);
        metrics.recordCountRemote(event.type);
    }
  }

  async #startDownload(): Promise<void> {
    logger.infoRemoteNoPii('downloading update');
    const download = new AbortController();
    this.#download = download;
    const feed = this.#feed;
    const isAskedFor = this.#isAskedFor;
    this.#downloadEnd = this.#downloadEnd
      .then(() => feed.downloadUpdate(download.signal))
      // The next check starts afresh.
      .catch(() => {
        if (isAskedFor && !download.signal.aborted) this.#options.downloadFailed();
      });
    await this.#downloadEnd;
    if (this.#download === download) this.#download = undefined;
  }
}

export function logProgress(percent: number): void {
  const rounded = Math.round(percent);
  if (rounded % 10 === 0) logger.infoRemoteNoPii('downloaded %d', rounded);
}
