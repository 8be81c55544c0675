import { useEffect, useState } from 'react';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('account-menu');

/** How early this user gets new features, as people call it. Empty until it is known. */
export function useFeatureRingName(isEnabled: boolean): string {
  const [name, setName] = useState('');
  useEffect(() => {
    if (!isEnabled) return;
    const subscription = get('feature-ring-settings')
      .listenForFeatureRingSettings()
      .subscribe({
        next: (rings) => {
          if (rings) setName((rings.override ?? rings.default).displayName);
        },
        error: (error: unknown) =>
          log.errorRemoteNoPii('Failed to listen for feature ring settings:', error),
      });
    return () => subscription.unsubscribe();
  }, [isEnabled]);
  return name;
}
