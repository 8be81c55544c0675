import { getConnectorDescription, typeOfEntry } from '../model/connection-info.ts';
import { type ConnectorEntry, isBrowserExtensionEntry } from '../model/connector-records.ts';
import { getConnectorRegistryEntry } from '../registry/connector-registry.ts';

/** What an app is found by: its names, and what is in it. */
export function getSearchKeywords(entry: ConnectorEntry): string[] {
  if (isBrowserExtensionEntry(entry)) return [entry.label, entry.description];
  const type = typeOfEntry(entry) ?? '';
  const names = [entry.branding?.display_name, getConnectorRegistryEntry(type).displayName, type];
  return [...new Set(names), getConnectorDescription(entry)].filter((text) => text !== undefined);
}
