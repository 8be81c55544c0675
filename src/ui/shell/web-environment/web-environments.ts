import { buildSettings } from '#runtime/build-settings.ts';

/** Where the web application is served from: for users, and to try what comes next. */
export type WebEnvironment = 'prod' | 'staging';

export const webEnvironmentNames: Readonly<Record<WebEnvironment, string>> = {
  prod: 'Prod',
  staging: 'Staging',
};

/** The origin of each; empty for one that this installation doesn't have. */
export function webOriginOf(environment: WebEnvironment): string {
  const { webOrigin, cloudOrigin, stagingWebOrigin } = buildSettings;
  return environment === 'staging' ? stagingWebOrigin : webOrigin || cloudOrigin;
}

/** The one that this page belongs to. */
export function currentWebEnvironment(): WebEnvironment {
  return location.origin === webOriginOf('staging') ? 'staging' : 'prod';
}
