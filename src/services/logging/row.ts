/*
 * Describes the start of the logging service: its settings come from the start arguments and its
 * API client from the mesh, once the log context has been awaited.
 */
import { getp } from '#mesh/services.ts';
import type { ServiceRow } from '../start-row.ts';
import { createLogContext } from './log-context.ts';
import { startLoggingService } from './start-logging-service.ts';

export const loggingRow: ServiceRow = {
  service: 'logging',
  level: 'logOnly',
  start: async ({ host, environment, pathOf }) =>
    startLoggingService({
      buildChannel: environment.buildChannel,
      folder: pathOf('logs'),
      dialogs: host.dialogs,
      api: getp('hvk-api'),
      context: await createLogContext(environment),
    }),
};
