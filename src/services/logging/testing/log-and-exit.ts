import { runtime } from '#mesh/services.ts';
import { configureLogReporters, flushLogs } from '#runtime/logging/configure.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { startLoggingService } from '../start-logging-service.ts';

// A process that ends right after its last line. Its argument is the folder for the log.
runtime.registerServiceStarted('logging');
startLoggingService({
  buildChannel: 'production',
  folder: String(process.argv[2]),
  dialogs: { saveFile: async () => undefined },
  api: { callApiV2: () => Promise.reject(new Error('offline')) },
  context: {},
});
configureLogReporters();
// Delivery has begun, as long before the end of any real process.
await flushLogs();
tagged('end').info('last line');
process.exit(0);
