import type { ServiceRow } from '../start-row.ts';
import { startKqzTeamInfoService } from './start-kqz-team-info-service.ts';

export const kqzTeamInfoRow: ServiceRow = {
  service: 'kqz-team-info',
  level: 'nonFatal',
  start: startKqzTeamInfoService,
};
