/** Milliseconds that a route has for the head of its answer, by its name. The first match counts. */
const timeLimits: readonly [name: RegExp, timeLimitMs: number][] = [
  [/^stacks/, 30_000],
  [/^(nzq|sharing|contextEngine|mlCapabilities|veskGrowthTeamInvitesInviteUsers)/, 60_000],
  [/^clientMetricsRecord$/, 60_000],
  // What nobody has looked at before is drawn first.
  [/^previews/, 60_000],
  // Written by a model that reads all of the user's day.
  [/^controlCenterGetCatchMeUp$/, 630_000],
  [/^veskFeedGenerateFeedItemGroups$/, 20_000],
];

export function routeTimeoutMs(routeName: string): number {
  return timeLimits.find(([name]) => name.test(routeName))?.[1] ?? 10_000;
}

/**
 * Short questions that the application asks by itself. All other routes have one attempt: the user
 * has waited long enough, and the cloud may have done already what was asked.
 */
const patientRoutes: ReadonlySet<string> = new Set([
  'userMetadataUserMetadataGet',
  'veskAsyncGetFeatureRingSettings',
  'veskConnectorMetadataListConnections',
  'veskConnectorMetadataListConnectors',
]);

export function routeAttempts(routeName: string): number {
  return patientRoutes.has(routeName) ? 3 : 1;
}
