import { connectorIdForUrl } from '#stack-model/link-connector.ts';
import { serviceNameOf } from '#typeahead/web-address/canonicalize-url.ts';
import { getConnectorRegistryEntry, isKnownConnectorType } from '#ui/features/connectors/entry.ts';

export interface LinkSource {
  /** The type of the app that the link belongs to, if it can be connected. */
  app: string | undefined;
  /** Of the service, such as "Google Docs", or else of the app; "" when it is neither. */
  name: string;
}

/** Where a link leads to. */
export function linkSourceOf(url: string): LinkSource {
  const app = connectorIdForUrl(url, isKnownConnectorType);
  const appName = app ? getConnectorRegistryEntry(app).displayName : '';
  return { app, name: serviceNameOf(url) || appName };
}
