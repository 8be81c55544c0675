/*
 * Describes how the service is started; its code is imported only when start runs.
 */
import type { ServiceRow } from '../start-row.ts';

export const agenticAppsRow: ServiceRow = {
  service: 'agentic-apps',
  level: 'logOnly',
  async start() {
    const { startAgenticAppsService } = await import('./start-agentic-apps-service.ts');
    return startAgenticAppsService();
  },
};
