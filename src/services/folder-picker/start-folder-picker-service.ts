/*
 * Opens the host's folder dialog and gives back one path. Cancelling and failing look the same to
 * the caller, who gets null for both; a failure is also logged locally.
 */
import type { Host } from '#host/host.ts';
import { provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('folder-picker/service/index');

export function startFolderPickerService({ app, dialogs, windows }: PickerHost) {
  return provide(
    'pelloc-folder-picker',
    {
      async openFolderPicker() {
        try {
          // The dialog is tied to the window with id 1. If that is gone, or no home folder is
          // known, the option is left out and the dialog opens without it.
          const first = windows.all().find(({ id }) => id === 1);
          const home = app.path('home');
          // An empty list leaves `folder` undefined, which becomes null below.
          const [folder] = await dialogs.openFolders({
            ...(home && { defaultPath: home }),
            ...(first && { window: first }),
          });
          return folder ?? null;
        } catch (error) {
          const text = '[folder-picker]: service-picker/service: openFolderPicker error';
          log.errorLocal(text, error);
          return null;
        }
      },
    },
    { dependencies: [] },
  );
}

interface PickerHost {
  app: Pick<Host['app'], 'path'>;
  dialogs: Pick<Host['dialogs'], 'openFolders'>;
  windows: Pick<Host['windows'], 'all'>;
}
