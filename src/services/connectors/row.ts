import { distinctUntilChanged, map } from 'rxjs';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import type { ServiceRow } from '../start-row.ts';
import { startConnectorDesktopAuthService } from './start-connector-desktop-auth-service.ts';
import { startConnectorsService } from './start-connectors-service.ts';

export const connectorsRow: ServiceRow = {
  service: 'vesk-connectors',
  level: 'nonFatal',
  start({ database }) {
    const service = startConnectorsService(database('connectors'), getp('hvk-api'));
    followStream(() => get('vesk-auth').listenForSignIn())
      .pipe(
        map(({ isSignedIn }) => isSignedIn),
        distinctUntilChanged(),
      )
      .subscribe((isSignedIn) => {
        if (isSignedIn) service.startRefreshConnectionsJob();
        else service.cancelRefreshConnectionsJob();
      });
  },
};

export const connectorDesktopAuthRow: ServiceRow = {
  service: 'connector-desktop-auth',
  level: 'nonFatal',
  start: () => startConnectorDesktopAuthService(getp('vesk-connectors')),
};
