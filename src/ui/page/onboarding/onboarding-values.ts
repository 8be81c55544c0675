import { getDefaultStore, useAtomValue } from 'jotai';
import { merge, Subject, share, takeUntil } from 'rxjs';
import { get, getp } from '#mesh/services.ts';
import type { OnboardingValues } from '#services/onboarding/contract.ts';
import { followed } from '../followed.ts';

/** What this window has changed, before it comes back from the service. */
const ownChanges = new Subject<OnboardingValues>();

/** What the user has seen, done and dismissed. Undefined until it has arrived. */
export const onboardingValuesAtom = followed(() => {
  const changes = merge(ownChanges, get('onboarding').onboardingValuesObservable()).pipe(share());
  // What was read before a change says nothing new after it.
  return merge(changes, get('onboarding').getAll().pipe(takeUntil(changes)));
});

/** Of the window when they have arrived, else asked for. */
export async function getOnboardingValue<Key extends keyof OnboardingValues>(
  key: Key,
): Promise<OnboardingValues[Key]> {
  return (await currentValues())[key];
}

/**
 * Shows at once in this window and a moment later in the others. When it can't be stored it stays as
 * shown until the window loads again, and the promise is rejected.
 */
export async function setOnboardingValue<Key extends keyof OnboardingValues>(
  key: Key,
  value: OnboardingValues[Key],
): Promise<void> {
  ownChanges.next({ ...(await currentValues()), [key]: value });
  await getp('onboarding').set(key, value);
}

export function useOnboardingValues() {
  const onboardingValues = useAtomValue(onboardingValuesAtom);
  return {
    onboardingValues,
    hasLoadedOnboardingValues: onboardingValues !== undefined,
    getOnboardingValue,
    setOnboardingValue,
  };
}

async function currentValues(): Promise<OnboardingValues> {
  return getDefaultStore().get(onboardingValuesAtom) ?? getp('onboarding').getAll();
}
