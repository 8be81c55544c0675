/*
 * Starts the service on a store of its own and gives it the keeper of work left at sign-out.
 */
import type { ServiceRow } from '../start-row.ts';
import { startStackRefusedTextsService } from './start-stack-refused-texts-service.ts';

export const stackRefusedTextsRow: ServiceRow = {
  service: 'stack-refused-texts',
  level: 'nonFatal',
  start: ({ database, leftWork }) =>
    startStackRefusedTextsService(database('stack-refused-texts'), leftWork),
};
