import { buildSettings } from '#runtime/build-settings.ts';
import type { Account } from '#services/vesk-auth/contract.ts';

export type MobileSystem = 'ios' | 'android';

/** Whether people in the user's country can get the application for phones. */
export function isMobileAppOffered(account: Account | undefined): boolean {
  const countries = buildSettings.mobileAppCountries.split(',');
  return countries.includes(account?.country ?? '-');
}

/** Where the application is found. The maker's own people try the next one on Android. */
export function mobileAppUrl(system: MobileSystem, isEmployee = false): string {
  const { iphoneAppUrl, androidAppUrl, staffAndroidAppUrl } = buildSettings;
  if (system === 'ios') return iphoneAppUrl;
  return isEmployee ? staffAndroidAppUrl : androidAppUrl;
}
