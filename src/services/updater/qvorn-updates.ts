/*
 * Follows the events of an updater that runs beside the application, and turns them into logs,
 * metrics, user notices and, in the end, a request to quit. Checks go out through update(), but
 * their results come back as events, so what a check was for has to be remembered in between.
 * #isManual does that: while it is set, notices reach the user and a shutdown signal is obeyed at
 * once. Otherwise a background signal first has to pass the test of user activity.
 */
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { UpdateNotification } from './contract.ts';
import { logProgress } from './feed-updates.ts';
import type { QvornEvent, QvornUpdater } from './qvorn-updater.ts';

interface Options {
  updater: QvornUpdater;
  notify(notification: UpdateNotification): void;
  /** Links the updater to the account, where there is one. */
  linkUpdater(): Promise<void>;
  getTimeSinceActiveMs(): Promise<number>;
  /** How long the user has to be away before an update may close the application. */
  idleThresholdMs: number;
  /** How long an active user can keep it open. */
  longestBlockMs: number;
  reportInstallFailure(error: unknown): void;
  quitForInstall(): void;
}

const logger = tagged('updater/qvorn');
const metrics = createMetrics('pelloc_qvorn_updater');

/** Goes along with the updater that works beside the application. */
export class QvornUpdates {
  readonly #options: Options;
  /**
   * Set by checkManually and kept through 'update-available' and the download, so that the
   * shutdown signal still knows of it. A check without result, or an error, clears it.
   */
  #isManual = false;
  /**
   * Stays set after a successful installation, until 'promoted' or 'error' arrives, so that a
   * second call does nothing meanwhile.
   */
  #isInstalling = false;
  #isPromoted = false;
  /**
   * Time of the first signal that user activity held back; later signals measure from it.
   */
  #firstBlockedAt: number | undefined;

  constructor(options: Options) {
    this.#options = options;
    options.updater.events$.subscribe((event) => this.#handle(event));
  }

  get isPromoted(): boolean {
    return this.#isPromoted;
  }

  async installAndRegister(): Promise<void> {
    if (this.#isPromoted || this.#isInstalling) return;
    this.#isInstalling = true;
    logger.infoRemoteNoPii('Installing and registering Omaha 4 updater');
    metrics.recordCountRemote('install-and-register');
    try {
      await this.#options.updater.installAndRegister();
      // Linking comes after registration. If it fails, that counts as a failed installation too,
      // and a later call may try both again.
      await this.#options.linkUpdater();
    } catch (error) {
      this.#options.reportInstallFailure(error);
      metrics.recordCountRemote('install-and-register-error');
      this.#isInstalling = false;
    }
  }

  async checkManually(): Promise<void> {
    metrics.recordCountRemote('manual-check-for-updates');
    // Set before update() is called, as its events may arrive before its promise settles.
    this.#isManual = true;
    this.#options.notify('update-check-starting');
    await this.#options.updater.update(1, false);
  }

  async checkPeriodically(): Promise<void> {
    logger.infoRemoteNoPii('periodic check for update via omaha4');
    metrics.recordCountRemote('periodic-check-for-updates');
    await this.#options.updater.update(0, false);
  }

  #handle(event: QvornEvent): void {
    switch (event.type) {
      case 'checking-for-updates':
        logger.infoRemoteNoPii('checking for update');
        metrics.recordCountRemote('checking-for-update');
        this.#notifyIfManual('checking-for-update');
        break;
      case 'update-available':
        logger.infoRemoteNoPii('update available', event.details);
        this.#notifyIfManual('update-available');
        break;
      case 'update-downloading':
        // 3 of 10 gives 30, which is logged; 1 of 4 gives 25, which isn't, since logProgress keeps
        // to multiples of ten. A total of 0 gives no finite number and logs nothing.
        logProgress((event.done / event.total) * 100);
        break;
      case 'update-not-available':
      case 'no-update':
        logger.infoRemoteNoPii(event.type.replaceAll('-', ' '));
        this.#notifyIfManual('update-not-available');
        // The user hears the same for both events, but the metric keeps them apart.
        metrics.recordCountRemote(event.type);
        // Cleared after the notice, which would otherwise be swallowed.
        this.#isManual = false;
        break;
      case 'error':
        this.#countError(event.error);
        this.#notifyIfManual('error');
        this.#isManual = false;
        this.#isInstalling = false;
        break;
      case 'should-promote':
        logger.infoRemoteNoPii(event.type);
        metrics.recordCountRemote(event.type);
        this.#options.updater.promote().catch((error: Error) => this.#countError(error));
        break;
      case 'promoted':
        logger.infoRemoteNoPii(event.type);
        metrics.recordCountRemote(event.type);
        this.#isPromoted = true;
        this.#isInstalling = false;
        break;
      case 'flush-and-terminate':
        // Nobody awaits the handler, so a failure, such as an idle time that can't be read, has to
        // be caught here.
        this.#makeWay(event.isBackground).catch((error: Error) => this.#countError(error));
    }
  }

  #notifyIfManual(notification: UpdateNotification): void {
    if (this.#isManual) this.#options.notify(notification);
  }

  #countError(error: Error): void {
    const [metric, text] = describeError(error);
    logger.warnRemoteNoPii(text, error);
    metrics.recordCountRemote(metric);
  }

  async #makeWay(isBackground: boolean): Promise<void> {
    // Whoever asked for the update is waiting for it, so activity doesn't count.
    if (this.#isManual) {
      this.#options.notify('update-downloaded');
      metrics.recordCountRemote('manual-quit-and-install');
      this.#options.quitForInstall();
      return;
    }
    if (isBackground) {
      logger.debugRemoteNoPii('Received background shutdown signal');
      metrics.recordCountRemote('background-quit-and-install');
      // Drops this signal without a timer of its own: the update waits for the updater to signal
      // again. Foreground signals skip the test.
      if (await this.#isBlockedByUser()) return;
    } else {
      logger.infoRemoteNoPii('Received foreground shutdown signal');
    }
    logger.infoRemoteNoPii('Shutting down');
    this.#options.quitForInstall();
  }

  async #isBlockedByUser(): Promise<boolean> {
    const { idleThresholdMs, longestBlockMs } = this.#options;
    const idleMs = await this.#options.getTimeSinceActiveMs();
    if (idleMs >= idleThresholdMs) {
      logger.infoRemoteNoPii('Shutdown not blocked (no recent app activity)');
      return false;
    }
    // Keeps the first time. Were it renewed at each signal, the difference below would stay near 0
    // and an active user could block for ever. With a limit of 5000 ms, a signal after 4999 is
    // blocked and one after 5000 goes through.
    this.#firstBlockedAt ??= Date.now();
    if (Date.now() - this.#firstBlockedAt < longestBlockMs) {
      logger.infoRemoteNoPii(
        `Shutdown blocked by app activity. Time since active: ${idleMs}ms of ${idleThresholdMs}ms`,
      );
      return true;
    }
    logger.infoRemoteNoPii('Shutting down despite app activity');
    return false;
  }
}

/**
 * Goes by the error's name, not its class, and for promotions by a code within the message.
 */
function describeError({ name, message }: Error): [metric: string, text: string] {
  if (name === 'UpdateError') return ['update-error', 'encountered an update error'];
  if (name !== 'PromotionError') return ['unknown-error', 'encountered an unknown error'];
  // What macOS answers when the user closes its question for a password.
  return message.includes('-60006')
    ? ['promotion-cancelled', 'promotion was cancelled']
    : ['promotion-error', 'encountered an promotion error'];
}
