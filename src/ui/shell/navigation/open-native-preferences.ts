import { tagged } from '#runtime/logging/logger.ts';
import { functionOf, getHostController } from '../page-layout/host-controller.ts';

const log = tagged('native-preferences');

/** The settings of the desktop application that shows this page hold ours. */
export async function openNativePreferences(): Promise<void> {
  try {
    const controller = (await getHostController()) ?? {};
    const isAvailable = await functionOf(controller, 'areNativePreferencesAvailable')?.();
    const open = functionOf(controller, 'openNativePreferences');
    if (isAvailable === true && open) await open('vesk_tab');
    else log.errorRemoteNoPii('Native preferences are not exposed');
  } catch (error) {
    log.errorRemoteNoPii('Error checking/opening native preferences', error);
  }
}
