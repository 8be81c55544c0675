import { getp } from '#mesh/services.ts';
import type { ServiceRow } from '../start-row.ts';
import { startCommentsService } from './start-comments-service.ts';

export const commentsRow: ServiceRow = {
  service: 'comments2',
  level: 'nonFatal',
  start: () => startCommentsService(getp('hvk-api')),
};
