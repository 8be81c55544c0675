import { atom } from 'jotai';
import { tap } from 'rxjs';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { followed } from '../followed.ts';

const log = tagged('feature-rings');

/** The rings that there are, and which the user has chosen. Undefined until they are known. */
export const featureRingSettingsAtom = followed(() =>
  get('feature-ring-settings')
    .listenForFeatureRingSettings()
    .pipe(
      tap({
        error: (error: unknown) =>
          log.errorRemoteNoPii('Failed to listen for feature ring settings:', error),
      }),
    ),
);

/** How early this user gets new features. Undefined until it is known. */
export const featureRingAtom = atom((get) => {
  const settings = get(featureRingSettingsAtom);
  return settings?.override ?? settings?.default;
});
