/*
 * Builds the onboarding service from local values, a store for stacks and the user's cloud
 * metadata, and provides it to other services. First-login times and the welcome version are
 * looked up locally first, then in the cloud, and a usable cloud answer is kept locally. The local
 * values belong to one account: a stream of account ids and each first-login read trigger the
 * check of the owner, which resets the values when somebody else signs in. Many reads turn a
 * failure into a harmless default, but isUsersFirstLogin and several writes pass it on.
 */
import { firstValueFrom } from 'rxjs';
import { get, getp, provide } from '#mesh/services.ts';
import type { Surface, VeskExperience } from '#runtime/environment-context.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace, LargeKvStore } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import type { AuditLoggingService } from '#services/audit-logging/contract.ts';
import type { OnboardingService } from './contract.ts';
import { firstUseKeys } from './first-use-keys.ts';
import { LocalOnboarding } from './local-onboarding.ts';
import { onboardingProgress } from './onboarding-progress.ts';
import { onboardingDefaults } from './onboarding-values.ts';
import { stacksOnboarding } from './stacks-onboarding.ts';
import { readMetadata, readMetadataOnce, writeMetadata } from './user-metadata.ts';

const DAY_MS = 24 * 60 * 60_000;
const DESKTOP_FIRST_LOGIN_KEY = 'VESK_DESKTOP_FIRST_LOGIN_UTC_MS';
const WELCOME_MODAL_KEY = 'VESK_WELCOME_MODAL_VERSION';
const SMART_CHIPS_TOUR_KEY = 'VESK_ONBOARDING_SMART_CHIPS_TOUR_COMPLETED';
/** Later than any welcome that will ever be shown: an unknown state greets nobody again. */
const NO_WELCOME = 100;

const logger = tagged('service-onboarding');

export interface OnboardingParameters {
  surface: Surface;
  experience: VeskExperience;
  /** A namespace of the JSON-file store. */
  values: KvNamespace;
  stacks: LargeKvStore;
  audit: Pick<AuditLoggingService, 'auditFirstLoginDesktop' | 'auditFirstLoginWeb'>;
}

export function startOnboardingService(parameters: OnboardingParameters) {
  const { surface, experience, values, stacks, audit } = parameters;
  const local = new LocalOnboarding(values);
  const ownKeys = firstUseKeys(surface, experience);

  const accountIds = () => followStream(() => get('vesk-auth').listenForAccountIds());
  // A change reads the stored owner and then writes, so two of them must not overlap; the queue
  // runs them one after the other.
  const changesOfOwner = new SerialQueue();

  /** Fails when the cloud can't be asked. */
  const readFirstLoginTime = async (keys = ownKeys): Promise<number | undefined> => {
    // Right after a sign-in the values may still be those of who was here before.
    const ids = await firstValueFrom(accountIds(), { defaultValue: undefined });
    // Waits its turn in the queue, so a change already begun by the subscription below is finished
    // too before local values are read.
    if (ids?.account_id) await service.ensureUserHvkId(ids.account_id);
    const known = await local.get(keys.local);
    // A local 0 doesn't count as known and leads on to the cloud.
    if (known) return known;
    const text = await readMetadataOnce(keys.metadata);
    if (!text) {
      logger.info('getFirstLoginTime - User first login metadata was not set');
      return undefined;
    }
    // Both `5` and `"5"` give 5. After a reset the cloud holds `0`, which is returned but not kept
    // locally, and the user counts as new.
    const time = Number(JSON.parse(text));
    if (time) await local.store(keys.local, time);
    return time;
  };
  const auditFirstLogin = async (time: number) => {
    // On surfaces other than these two, nothing is audited.
    if (surface === 'desktop') await audit.auditFirstLoginDesktop(time);
    if (surface === 'web') await audit.auditFirstLoginWeb(time);
  };

  const changeOwner = async (accountId: string): Promise<void> => {
    try {
      const stored = await local.get('userHvkId');
      if (stored === accountId) return;
      // Values without an owner are taken over by the account as they are; only those of a
      // different account are reset.
      if (!stored) return await local.set('userHvkId', accountId);
      logger.info('The onboarding values belong to another account and start afresh');
      // A failure is caught here on its own, so that the values below are still reset.
      await stacks.clear().catch((error: unknown) => {
        logger.errorRemoteNoPii('The stacks onboarding of another account stays', error);
      });
      // The new owner goes in together with the defaults. Written earlier, an interruption could
      // leave the old values under the new id, and the check above would then take them for the
      // new owner's.
      await local.setAll({ ...onboardingDefaults, userHvkId: accountId });
    } catch (error) {
      // Failures end here, so a caller of ensureUserHvkId may go on without handling a rejection.
      logger.errorRemoteNoPii('The owner of the onboarding values is unknown', error);
    }
  };

  const service: OnboardingService = {
    get: (key) => local.get(key),
    getAll: () => local.getAll(),
    set: (key, value) => local.set(key, value),
    setAll: (all) => local.setAll(all),
    clear: () => local.clear(),
    onboardingValuesObservable: () => local.changes$,

    async getFirstLoginTime(otherSurface, otherExperience = experience) {
      try {
        // A given experience matters only along with a surface; without a surface the keys of this
        // one are used.
        const keys = otherSurface ? firstUseKeys(otherSurface, otherExperience) : ownKeys;
        return await readFirstLoginTime(keys);
      } catch (error) {
        const text = 'getFirstLoginTime - Failed to fetch user first login metadata';
        logger.errorRemoteNoPii(text, error);
        return undefined;
      }
    },
    async isUsersFirstLogin() {
      // Uses the read that can fail, not getFirstLoginTime: being offline must reject rather than
      // make a known user look new.
      const isFirst = !(await readFirstLoginTime());
      logger.debug('isUsersFirstLogin:', isFirst);
      return isFirst;
    },
    async isUsersDay0() {
      const time = await service.getFirstLoginTime();
      // An unknown time, or one that couldn't be read, counts as day 0. A first use 25 hours ago
      // is 90,000,000 ms back, more than the 86,400,000 of a day, and does not.
      return !time || Date.now() - time < DAY_MS;
    },
    async markVeskUserFirstUseTimestamp(time = Date.now()) {
      // The audit is awaited first: if it fails, the time isn't written to the cloud.
      await auditFirstLogin(time);
      await writeMetadata(ownKeys.metadata, String(time));
    },
    async resetVeskUserFirstUseTimestamp() {
      await auditFirstLogin(0);
      // The local time has to go as well, since readFirstLoginTime would answer with it before
      // asking the cloud.
      await local.store(ownKeys.local, 0);
      await writeMetadata(ownKeys.metadata, '0');
    },
    // Uses the desktop audit and key whatever surface this runs on.
    async resetDesktopFirstLoginTimestamp() {
      await audit.auditFirstLoginDesktop(0);
      await writeMetadata(DESKTOP_FIRST_LOGIN_KEY, '0');
    },

    markVeskWelcomeModalCompleteIfNecessary: (version) =>
      writeMetadata(WELCOME_MODAL_KEY, String(version)),
    async getLatestWelcomeModalComplete() {
      const known = await local.get('latestDismissedWelcomeModal');
      // Once a version is kept here, the cloud is no longer asked.
      if (known) return known;
      try {
        const version = Number(JSON.parse((await readMetadata(WELCOME_MODAL_KEY)) ?? ''));
        // A version of 0 or one that isn't a number is returned but not kept, so the next call
        // asks again.
        if (version) await local.store('latestDismissedWelcomeModal', version);
        return version;
      } catch (error) {
        const text = 'latestVariantDismissed - Failed to fetch user latest modal variant metadata';
        logger.errorRemoteNoPii(text, error);
        return NO_WELCOME;
      }
    },
    ...onboardingProgress,
    ...stacksOnboarding(stacks, local),

    async getHasSeenCorvaneHomepageAnimation() {
      // The extension reports the animation as seen without looking at the stored mark.
      if (surface === 'extension') return true;
      return local.get('hasSeenCorvaneHomepageAnimation');
    },
    setHasSeenCorvaneHomepageAnimation: (hasSeen) =>
      local.set('hasSeenCorvaneHomepageAnimation', hasSeen),
    async getSmartChipsTourCompleted() {
      try {
        const text = await readMetadata(SMART_CHIPS_TOUR_KEY);
        // Bare, or as the JSON of a boolean or of a text.
        return text === 'true' || text === '"true"';
      } catch (error) {
        const text = 'getSmartChipsTourCompleted - Failed to fetch user metadata';
        logger.errorRemoteNoPii(text, error);
        return false;
      }
    },
    setSmartChipsTourCompleted: () =>
      writeTour('true', 'setSmartChipsTourCompleted - Failed to set user metadata'),
    resetSmartChipsTourCompleted: () =>
      writeTour('false', 'resetSmartChipsTourCompleted - Failed to clear user metadata'),

    async fetchTeamLogoUrl() {
      try {
        const { team_logo_url } = await getp('hvk-api').callApiV2('brandingGetTeamLogoUrl', {});
        return team_logo_url;
      } catch (error) {
        const text = "fetchTeamLogoUrl - Failed to fetch the user's team logo url";
        logger.errorRemoteNoPii(text, error);
        return undefined;
      }
    },
    // Resolves when this change has had its turn, so callers can wait for it before they read.
    ensureUserHvkId: (accountId) => changesOfOwner.add(() => changeOwner(accountId)),
  };

  // Covers sign-ins during which nobody asks for the first login. Updates without an account id,
  // as when nobody is signed in, leave the values and their owner alone.
  accountIds().subscribe((ids) => {
    if (ids?.account_id) void service.ensureUserHvkId(ids.account_id);
  });
  return provide('onboarding', service, { dependencies: ['hvk-api'] });
}

/**
 * Writes the bare word; getSmartChipsTourCompleted takes anything but a true as not completed. A
 * failure is logged under the caller's text and not passed on.
 */
async function writeTour(text: 'true' | 'false', failure: string): Promise<void> {
  await writeMetadata(SMART_CHIPS_TOUR_KEY, text).catch((error: unknown) => {
    logger.errorRemoteNoPii(failure, error);
  });
}
