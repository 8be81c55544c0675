/*
 * Gathers, as short texts, the overrides and special states that are active for a developer.
 * Streams of the services are turned into atoms once, and the hook reads them together with the
 * flags, settings, account and API environment. Each source yields a text or a value that is
 * filtered out at the end. Automated runs and people who are not developers get an empty list.
 */
import { useAtomValue } from 'jotai';
import { useEffect } from 'react';
import { tap } from 'rxjs';
import { get } from '#mesh/services.ts';
import { isAutomationMode } from '#runtime/automation-mode.ts';
import { defaultApiEnvironment } from '#runtime/default-api-environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { featureRingSettingsAtom } from '#ui/page/flags/feature-ring.ts';
import { useAllFeatureFlags } from '#ui/page/flags/flag-store.ts';
import { followed } from '#ui/page/followed.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useIsDeveloper } from '#ui/page/sign-in/use-is-developer.ts';
import { useApiEnvironment } from './use-api-environment.ts';

const log = tagged('useActiveDeveloperOverrides');
/**
 * Logs the error and lets it pass on to the subscriber, as tap does not handle it.
 */
const tellOf = (failure: string) =>
  tap({ error: (error: unknown) => log.errorRemoteNoPii(failure, error) });

/**
 * Made outside the hook, since an atom created during a render would be another one each time.
 */
const clientKeyAtom = followed(() =>
  get('experimentation')
    .listenForClientKeyOverride()
    .pipe(tellOf('Failed to load client key override:')),
);
const userIdAtom = followed(() =>
  get('experimentation')
    .listenForUserIdOverride()
    .pipe(tellOf('Failed to load experiment user id override:')),
);
const employeeOverrideAtom = followed(() => get('vesk-auth').listenForRarorodazOverride());

/** In words: what makes this application another one than users have. */
export function useActiveDeveloperOverrides(): string[] {
  const clientKey = useAtomValue(clientKeyAtom);
  const userId = useAtomValue(userIdAtom);
  const rings = useAtomValue(featureRingSettingsAtom);
  const employeeOverride = useAtomValue(employeeOverrideAtom);
  const flags = useAllFeatureFlags();
  const isDevTools = useSettings('isDevTools').settings?.isDevTools;
  // Logs once at the start, when the setting may still be undefined, and then at each change.
  useEffect(() => {
    log.infoRemoteNoPii('isDevTools changed to: ', isDevTools);
  }, [isDevTools]);
  const [environment] = useApiEnvironment();
  const isEmployee = isEmployeeAccount(useAccount()) === true;
  // The last of the hooks. The early return has to stay below them so that each render runs the
  // same ones.
  const isDeveloper = useIsDeveloper();
  // In pictures of automated tests they would differ from machine to machine.
  if (isAutomationMode() || !isDeveloper) return [];

  // Compares ids, so an override that names the default ring is not reported.
  const isOtherRing = rings?.override && rings.override.id !== rings.default.id;
  // Flag overrides are compared with undefined, so one set to false is listed too. The employee
  // override counts only if it is exactly false, and the environment only once it is known and
  // differs from the default.
  const entries: readonly (string | false | undefined)[] = [
    Boolean(clientKey) && 'client key override',
    Boolean(userId) && 'experiment user id override',
    isOtherRing && 'feature ring override',
    ...Object.values(flags).map(
      ({ featureName, overrideValue }) =>
        overrideValue !== undefined && `flag override: ${featureName}`,
    ),
    Boolean(isDevTools) && 'dev tools enabled',
    isEmployee && employeeOverride === false && 'impersonating an external user (non-havlunder)',
    environment !== null &&
      environment !== defaultApiEnvironment() &&
      `api environment override: ${environment}`,
  ];
  // Drops the false and undefined entries and keeps the order from above.
  return entries.filter((entry) => typeof entry === 'string');
}
