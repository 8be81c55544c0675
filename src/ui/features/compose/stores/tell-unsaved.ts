import { OnlyInCloudError } from '#api/only-in-cloud-error.ts';
import { i18n } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

const log = tagged('compose/stores');

/** Whoever writes saves twice a second, and needs to hear of a full disk once. */
let hasTold = false;

/** Tells the user when a change of a draft isn't on this machine's disk. Never fails. */
export async function tellUnsaved(saving: Promise<void>): Promise<void> {
  try {
    await saving;
    hasTold = false;
  } catch (error) {
    log.errorRemoteNoPii('A change of a draft could not be stored', error);
    if (hasTold) return;
    hasTold = true;
    const isInCloud = error instanceof OnlyInCloudError;
    showSnackbar({
      title: i18n.t(isInCloud ? 'compose_saved_only_online' : 'compose_changes_not_saved'),
    });
  }
}
