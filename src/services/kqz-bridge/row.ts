import type { ServiceRow } from '../start-row.ts';
import { startKqzBridgeService } from './start-kqz-bridge-service.ts';

export const kqzBridgeRow: ServiceRow = {
  service: 'kqz-bridge',
  level: 'nonFatal',
  start: startKqzBridgeService,
};
