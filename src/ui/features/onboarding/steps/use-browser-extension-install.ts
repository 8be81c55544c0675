import { atom, useStore } from 'jotai';
import { useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isBoolean, storedAtom } from '#ui/page/settings/stored-atom.ts';

const log = tagged('desktop-onboarding');

const hasInstalledAtom = storedAtom('hasTriggeredBrowserExtensionInstallAtom', false, isBoolean);

/** Once on a machine. A step that comes later tries again what has failed. */
const installAtom = atom(null, async (get, set) => {
  if (get(hasInstalledAtom)) return;
  await getp('extension-install').triggerExtensionInstall(false);
  set(hasInstalledAtom, true);
});

/** Brings our extension into the user's browser while they answer a step. */
export function useBrowserExtensionInstall(stepName: string): void {
  const store = useStore();
  useEffect(() => {
    store
      .set(installAtom)
      .catch((error: unknown) =>
        log.errorRemoteNoPii(`Failed to trigger extension install from ${stepName} step`, error),
      );
  }, [store, stepName]);
}
