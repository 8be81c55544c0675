import { useEffect, useState } from 'react';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { FeatureRing } from '#services/feature-rings/contract.ts';

const log = tagged('account-menu');

/** How early this user gets new features. Undefined until it is known. */
export function useFeatureRing(isEnabled: boolean): FeatureRing | undefined {
  const [ring, setRing] = useState<FeatureRing>();
  useEffect(() => {
    if (!isEnabled) return;
    const subscription = get('feature-ring-settings')
      .listenForFeatureRingSettings()
      .subscribe({
        next: (rings) => {
          if (rings) setRing(rings.override ?? rings.default);
        },
        error: (error: unknown) =>
          log.errorRemoteNoPii('Failed to listen for feature ring settings:', error),
      });
    return () => subscription.unsubscribe();
  }, [isEnabled]);
  return ring;
}
