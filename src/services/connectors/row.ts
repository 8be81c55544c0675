/*
 * Tells how the two connector services are started, both at the level 'nonFatal'. The second works
 * on the first through a handle.
 */
import { getp } from '#mesh/services.ts';
import { whileSignedIn } from '#services/vesk-auth/while-signed-in.ts';
import type { ServiceRow } from '../start-row.ts';
import { startConnectorDesktopAuthService } from './start-connector-desktop-auth-service.ts';
import { startConnectorsService } from './start-connectors-service.ts';

export const connectorsRow: ServiceRow = {
  service: 'vesk-connectors',
  level: 'nonFatal',
  // The job's two functions are passed on without their object, so they must not rely on `this`.
  start({ database }) {
    const service = startConnectorsService(database('connectors'), getp('hvk-api'));
    whileSignedIn({
      start: service.startRefreshConnectionsJob,
      stop: service.cancelRefreshConnectionsJob,
    });
  },
};

export const connectorDesktopAuthRow: ServiceRow = {
  service: 'connector-desktop-auth',
  level: 'nonFatal',
  start: () => startConnectorDesktopAuthService(getp('vesk-connectors')),
};
