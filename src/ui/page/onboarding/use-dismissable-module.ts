import { useCallback, useEffect, useRef, useState } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import type { OnboardingValues } from '#services/onboarding/contract.ts';
import { type DismissPolicy, dismissForGood } from './dismiss-policies.ts';
import {
  getOnboardingValue,
  setOnboardingValue,
  useOnboardingValues,
} from './onboarding-values.ts';

const log = tagged('dismissable-module');

/**
 * Whether the user has put away a banner, a tip or the like. Hidden until that is known, so that
 * nothing flashes up.
 *
 *     const { dismissed, setDismissed } = useDismissableModule('dismissedStacksBanner');
 *
 * Make a policy once, outside the component.
 */
export function useDismissableModule(
  key: keyof OnboardingValues,
  policy: DismissPolicy = dismissForGood,
): { dismissed: boolean; setDismissed: (isDismissed: boolean) => Promise<void> } {
  const { onboardingValues: values } = useOnboardingValues();
  const [dismissed, show] = useState(true);
  /** What the user did here counts, whatever is read later. */
  const decided = useRef<string>(undefined);
  useEffect(() => {
    if (!values) return;
    let isCurrent = true;
    const read = async () => {
      const isDismissed = await policy.isDismissed(values[key]);
      if (isCurrent && decided.current !== key) show(isDismissed);
    };
    read().catch((error: unknown) =>
      log.errorRemoteNoPii('Failed to initialize dismissable module state', error),
    );
    return () => {
      isCurrent = false;
    };
  }, [key, policy, values]);

  const setDismissed = useCallback(
    async (isDismissed: boolean) => {
      if (isDismissed) decided.current = key;
      show(isDismissed);
      const stored = policy.dismiss(isDismissed, await getOnboardingValue(key));
      // Each policy keeps what it needs under the module's key, and only it reads that.
      await setOnboardingValue(key, stored as OnboardingValues[typeof key]);
    },
    [key, policy],
  );
  return { dismissed, setDismissed };
}
