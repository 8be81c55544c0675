import { cloudHosts } from '#api/cloud-hosts.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getEnvironmentContext, isWithoutDisplay } from '#runtime/environment.ts';
import type { Connector } from '../model/connector-records.ts';

/** Page on which every sign-in at an app ends. */
const completionPath = '/authconfirm';

/** In an application that has no pop-ups and is called back by a link. */
export function isOnDesktop(): boolean {
  return getEnvironmentContext()?.surface === 'desktop';
}

/** Where the user's browser goes when it comes from an app. */
export function getCompletionUrl(): string {
  if (!isOnDesktop()) return `${location.origin}${completionPath}`;
  return `${getWebOrigin()}${completionPath}${opensByLink() ? '?client_origin=desktop' : ''}`;
}

/** No browser can open an application without a display: it may be on another machine, and looks for itself. */
function opensByLink(): boolean {
  return isOnDesktop() && !isWithoutDisplay();
}

export interface SignInOptions {
  promptValues?: Readonly<Record<string, string>> | undefined;
  /** A connection that is to be authorized again. */
  reauthConnectionId?: string | undefined;
  /** The user's own account beside the one that their team has connected. */
  isPrivate?: boolean | undefined;
}

/** The address at which the user allows us to read an app. */
export async function getDuarcOauthUrl(
  { id_attrs, auth_details }: Connector,
  completionUrl: string,
  { promptValues, reauthConnectionId, isPrivate = false }: SignInOptions = {},
): Promise<string> {
  const connectorId = isPrivate ? auth_details?.federated_connector_id : id_attrs?.id;
  if (!id_attrs?.type || !connectorId) {
    throw new Error(`Invalid connector properties: ${id_attrs?.type}, ${connectorId}`);
  }
  const { oauth_url } = await getp('hvk-api').callApiV2('duarcOauthInitiateOauthConnection', {
    connector_id: connectorId,
    ...(reauthConnectionId && { reauth_connection: reauthConnectionId }),
    ...(promptValues && { configuration: promptValues }),
    manual_completion_url: toPublicUrl(completionUrl),
    ...getClientOrigin(),
  });
  return requireAddress(oauth_url);
}

/** One address for several apps. */
export async function getGroupOauthUrl(members: readonly Connector[]): Promise<string> {
  const { oauth_url } = await getp('hvk-api').callApiV2('duarcOauthInitiateOauthConnection', {
    grouped_connector_ids: members.flatMap(({ id_attrs }) => id_attrs?.id ?? []),
    ...getClientOrigin(),
  });
  return requireAddress(oauth_url);
}

/** What doesn't open in a browser isn't the address of a sign-in. */
export function requireAddress(address: string | undefined): string {
  const protocol = address && URL.parse(address)?.protocol;
  if (protocol !== 'https:' && protocol !== 'http:') throw new Error(t('error_getting_oauth_url'));
  return address ?? '';
}

/** Tells the cloud who is to be called back. */
function getClientOrigin(): { client_origin?: string } {
  return opensByLink() ? { client_origin: 'vesk_desktop' } : {};
}

/** Apps send nobody to a developer's own machine, unless the cloud itself is there. */
function toPublicUrl(completionUrl: string): string {
  const { protocol, hostname, origin } = new URL(completionUrl);
  const isLocal = protocol === 'http:' && /^(localhost|127\.0\.0\.1|\[::1\])$/.test(hostname);
  return isLocal && origin !== getWebOrigin()
    ? `${getWebOrigin()}${completionPath}`
    : completionUrl;
}

function getWebOrigin(): string {
  return buildSettings.webOrigin || cloudHosts().api;
}
