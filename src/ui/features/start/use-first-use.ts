import { useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('start-page');

/** Notes when somebody begins to use the application: they are offered other things in their first days. */
export function useFirstUse(): void {
  useEffect(() => {
    noteFirstUse().catch((error: unknown) =>
      log.warnRemoteNoPii('The first use was not noted', error),
    );
  }, []);
}

async function noteFirstUse(): Promise<void> {
  const onboarding = getp('onboarding');
  if (await onboarding.isUsersFirstLogin()) await onboarding.markVeskUserFirstUseTimestamp();
}
