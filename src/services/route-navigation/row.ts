/*
 * Describes how the service is started; its start function takes no arguments.
 */
import type { ServiceRow } from '../start-row.ts';
import { startRouteNavigationService } from './start-route-navigation-service.ts';

export const routeNavigationRow: ServiceRow = {
  service: 'route-navigation',
  level: 'nonFatal',
  start: startRouteNavigationService,
};
