import { distinctUntilChanged, map } from 'rxjs';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import type { ServiceRow } from '../start-row.ts';
import { startStackAdminSettingsService } from './start-stack-admin-settings-service.ts';

export const stackAdminSettingsRow: ServiceRow = {
  service: 'stack-admin-settings',
  level: 'nonFatal',
  start({ database }) {
    const records = database('stack-admin-service');
    const service = startStackAdminSettingsService(records, getp('hvk-api'));
    followStream(() => get('vesk-auth').listenForAccount())
      .pipe(
        map((account) => account !== undefined),
        distinctUntilChanged(),
      )
      .subscribe((isSignedIn) => {
        if (isSignedIn) service.startUpdateStackAdminSettings();
        else service.cancelUpdateStackAdminSettings();
      });
  },
};
