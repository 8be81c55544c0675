import type { Surface, VeskExperience } from '#runtime/environment-context.ts';
import type { OnboardingValues } from './onboarding-values.ts';

export interface FirstUseKeys {
  local: keyof OnboardingValues & `firstLoginTime${string}`;
  /** Key in the user's metadata. */
  metadata: string;
}

/** Where the time of the first use is kept, on this machine and in the cloud. */
export function firstUseKeys(surface: Surface, experience: VeskExperience): FirstUseKeys {
  const isEmbedded = experience !== 'vesk_native';
  switch (surface) {
    case 'desktop':
      return isEmbedded
        ? {
            local: 'firstLoginTimeEmbeddedDesktop',
            metadata: 'VESK_EMBEDDED_DESKTOP_FIRST_LOGIN_UTC_MS',
          }
        : { local: 'firstLoginTimeDesktop', metadata: 'VESK_DESKTOP_FIRST_LOGIN_UTC_MS' };
    case 'web':
      return isEmbedded
        ? { local: 'firstLoginTimeEmbeddedWeb', metadata: 'VESK_EMBEDDED_WEB_FIRST_LOGIN_UTC_MS' }
        : { local: 'firstLoginTimeWeb', metadata: 'VESK_WEB_FIRST_LOGIN_UTC_MS' };
    case 'extension':
      return { local: 'firstLoginTimeExtension', metadata: 'VESK_EXTENSION_FIRST_LOGIN_UTC_MS' };
  }
}
