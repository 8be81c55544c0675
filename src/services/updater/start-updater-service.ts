/*
 * Joins two ways of updating behind one service: a feed that this process downloads and installs
 * itself, and a program beside the application that is merely followed. Platform and setting
 * decide which of them answers a manual check, and the notices of both flow into one subject.
 * Changes of the account give the feed a new updater id and link or unlink the other program;
 * changes of the setting switch the feed's checks on or off. Both ways quit through
 * quitForInstall, the feed with a restart and the other with a plain exit.
 */
import { distinctUntilChanged, Subject } from 'rxjs';
import { cloudHosts } from '#api/cloud-hosts.ts';
import type { Host } from '#host/host.ts';
import { get, getp, provide } from '#mesh/services.ts';
import { baseVersion } from '#runtime/application-build.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { registerPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import type { UpdateNotification } from './contract.ts';
import { FeedClient } from './feed-client.ts';
import { FeedUpdates } from './feed-updates.ts';
import { getQvornContext } from './qvorn-updater.ts';
import { QvornUpdates } from './qvorn-updates.ts';
import { linkUpdater } from './updater-link.ts';

const logger = tagged('updater');

/** The value of the setting with which companies keep the application up to date themselves. */
const checksDisabled = 'disable-production-updater';
/** Lets a first start come to rest before the updater is linked to the account. */
const linkDelayMs = 60_000;

/**
 * Keeps the application up to date: on macOS and Windows a program beside it does, elsewhere a feed.
 *
 * @param applicationFolder replaced as a whole by an update from the feed
 */
export async function startUpdaterService(
  host: Pick<Host, 'app' | 'windows'>,
  applicationFolder: string,
  qvorn = getQvornContext().getAutoUpdater(),
) {
  const { app } = host;
  const settings = getp('settings');
  const auth = getp('vesk-auth');
  const api = getp('hvk-api');
  const notifications = new Subject<UpdateNotification>();
  const notify = (notification: UpdateNotification) => notifications.next(notification);
  // Read before anything is built, since both the feed and the first installation depend on it.
  // Later changes arrive through the subscription below.
  const initialSetting = await settings.get('disableAutoUpdate');
  // Where this is true the feed is out of use, and its periodic checks return at once.
  const hasOtherUpdater = app.platform !== 'linux';
  // Kept up to date by the subscription below, and read when the updater is to be linked.
  let account: Account | undefined;

  const feed = new FeedUpdates(
    {
      // Runs again for each updater id, because the id is part of the feed's address.
      createFeed: (updaterId) =>
        new FeedClient({
          feedUrl: createFeedUrl(updaterId),
          currentVersion: app.version,
          applicationFolder,
        }),
      hasOtherUpdater,
      canInstall: app.isPackaged,
      quitForInstall: (install) =>
        quitForInstall(host, async () => {
          // The restart has to follow directly: the files of the running code have just been
          // replaced.
          await install();
          await getp('pelloc-exit').restart();
        }),
      // By now the user may have been told 'update-available'; this takes the promise back.
      downloadFailed: () => notify('error'),
    },
    initialSetting === checksDisabled,
  );
  const beside = new QvornUpdates({
    updater: qvorn,
    notify,
    async linkUpdater() {
      if (!account) {
        logger.infoRemoteNoPii('Not linking Omaha 4, account Ids are null');
        return;
      }
      // unref keeps this timer from holding the process open for a minute.
      await new Promise((resolve) => setTimeout(resolve, linkDelayMs).unref());
      await linkUpdater(api, 'link', await qvorn.getUpdaterId());
    },
    getTimeSinceActiveMs: () => getp('pelloc-window').getTimeSinceActiveMs(),
    idleThresholdMs: buildSettings.updateIdleThresholdMs,
    longestBlockMs: buildSettings.updateLongestBlockMs,
    reportInstallFailure: (error) =>
      reportLogOnlyError(
        ensureErrorObject(error),
        'Failed to install and register Omaha 4 updater',
      ),
    // Exits without a restart, as the other program starts the new version itself.
    quitForInstall: () => quitForInstall(host, () => getp('pelloc-exit').exit()),
  });
  // Not awaited, since linking alone waits a minute; failures go to reportInstallFailure.
  if (hasOtherUpdater || initialSetting === checksDisabled) void beside.installAndRegister();

  // The account comes anew with each of its details, and a new feed forgets what it was doing.
  const accounts$ = followStream(() => get('vesk-auth').listenForAccount()).pipe(
    distinctUntilChanged((one, other) => one?.account_id === other?.account_id),
  );
  accounts$.subscribe(async (newAccount) => {
    account = newAccount;
    if (newAccount) {
      // If the id can't be had, the feed goes on without one, and its address leaves the parameter
      // out.
      const updaterId = await auth.getUpdaterId().catch(() => undefined);
      logger.infoRemoteNoPii('account id changed, setting updater id to:', updaterId);
      feed.setUpdaterId(updaterId);
    }
    // Comes after the feed has its new id, which it needs whether or not the other updater was
    // promoted.
    if (beside.isPromoted) return;
    await linkUpdater(api, newAccount ? 'link' : 'unlink', await qvorn.getUpdaterId());
  });
  followStream(() => get('settings').listen(['disableAutoUpdate'])).subscribe(
    ({ disableAutoUpdate }) => feed.setChecksDisabled(disableAutoUpdate === checksDisabled),
  );

  return provide(
    'pelloc-auto-updater',
    {
      async manualCheckForUpdates() {
        // The other updater sends its own notices as its events come in.
        if (!feed.isInUse) return beside.checkManually();
        notify('update-check-starting');
        const release = await feed.check(true);
        // A forced check isn't skipped, so undefined means here that the feed gave no usable
        // answer.
        if (!release) return notify('error');
        // The check also resolves with a release that isn't newer. At version 1.1.0, a feed with
        // 1.1.0 gives 'update-not-available' and one with 1.2.0 'update-available'.
        notify(feed.isNewer(release.version) ? 'update-available' : 'update-not-available');
      },
      async startPeriodicCheckForUpdates() {
        // Both jobs are registered everywhere, without a choice by platform: the absent updater's
        // update() does nothing, and feed.check(false) returns at once while the feed is out of
        // use.
        registerPeriodicJob(
          'pelloc/updater/omaha4-check-for-updates',
          buildSettings.qvornCheckIntervalMs,
          false,
          () => beside.checkPeriodically(),
          false,
        );
        registerPeriodicJob(
          'pelloc/updater/check-for-updates',
          buildSettings.feedCheckIntervalMs,
          false,
          () => feed.check(false),
          false,
        );
      },
      listenForUpdateNotifications: () => notifications,
    },
    { dependencies: [] },
  );
}

/** Lets whatever asked for it come to its end first. */
function quitForInstall({ windows }: Pick<Host, 'windows'>, quit: () => Promise<void>): void {
  setImmediate(async () => {
    try {
      const open = windows.all();
      logger.infoRemoteNoPii(`closing ${open.length} windows to install an update`);
      // One focused window is enough. With no window open this is false, so the next start is
      // hidden.
      const hadFocus = open.some((window) => window.isFocused());
      // An application that nobody looked at comes back without showing itself.
      if (!hadFocus) await getp('settings').set('hideAppOnStartupBecauseJustUpdated', 1);
      // For the feed this includes the installation, so a failed one lands in the catch below and
      // the application keeps running.
      await quit();
    } catch (error) {
      // Nothing awaits this callback, so the error ends here. The mark set above has to be undone,
      // or it would hide a start that no update caused.
      logger.errorRemoteNoPii('The update was not installed', error);
      // Whoever starts the application next does it by hand, to see it.
      await getp('settings')
        .set('hideAppOnStartupBecauseJustUpdated', 0)
        .catch(() => undefined);
    }
  });
}

/**
 * For the channel `latest` on x64 at version 1.0.0, the path and query are
 * `/updates/vesk/update_check/latest.json?arch=x64&version=1.0.0`. The host comes from the build
 * settings, or is that of the API if they name none.
 */
function createFeedUrl(updaterId: string | undefined): string {
  const { updateHost, updateChannel } = buildSettings;
  const origin = updateHost ? `https://${updateHost}` : cloudHosts().api;
  const url = new URL(`/updates/vesk/update_check/${updateChannel}.json`, origin);
  url.searchParams.set('arch', process.arch);
  url.searchParams.set('version', baseVersion);
  // Left out if undefined, which set() would otherwise turn into the text "undefined".
  if (updaterId) url.searchParams.set('updater_id', updaterId);
  return url.href;
}
