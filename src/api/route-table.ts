import { type ApiV2RouteSpec, type RouteNameOf, type RouteRow, routeNameOf } from './route.ts';
import { accountRoutes } from './routes/account.ts';
import { agentRoutes } from './routes/agents.ts';
import { assistantRoutes } from './routes/assistant.ts';
import { connectorRoutes } from './routes/connectors.ts';
import { coworkRoutes } from './routes/cowork.ts';
import { fileRoutes } from './routes/files.ts';
import { onboardingRoutes } from './routes/onboarding.ts';
import { searchRoutes } from './routes/search.ts';
import { stackRoutes } from './routes/stacks.ts';
import { telemetryRoutes } from './routes/telemetry.ts';

const rows = {
  ...accountRoutes,
  ...agentRoutes,
  ...assistantRoutes,
  ...connectorRoutes,
  ...coworkRoutes,
  ...fileRoutes,
  ...onboardingRoutes,
  ...searchRoutes,
  ...stackRoutes,
  ...telemetryRoutes,
};

type Rows = typeof rows;

/** What each route takes and answers, by its name. */
export type ApiRouteTypes = {
  [Path in keyof Rows as RouteNameOf<Path>]: Rows[Path] extends RouteRow<
    infer Argument,
    infer Result
  >
    ? { argument: Argument; result: Result }
    : never;
};

export type RouteName = keyof ApiRouteTypes;
export type RouteArgument<Name extends RouteName> = ApiRouteTypes[Name]['argument'];
export type RouteResult<Name extends RouteName> = ApiRouteTypes[Name]['result'];

/**
 * The routes of the cloud that this application calls, by name. A route that isn't here can't be
 * called: add a row to its file in `routes/`.
 */
export const apiV2Routes: ReadonlyMap<string, ApiV2RouteSpec> = new Map(
  Object.entries(rows).map(([path, row]) => {
    const name: string = routeNameOf(path);
    return [name, { ...row, name, path }];
  }),
);
