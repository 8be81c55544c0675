/*
 * Chooses the connected apps that a search concerns and asks each of them through hvk-api.
 * searchUpstream asks every connection that it is given, so the choice by upstreamConnections has
 * to come first. Each app has a stream of its own that gives one list, and a failure is logged and
 * becomes an empty list, so one broken app can't end the search.
 */
import { from, type Observable } from 'rxjs';
import { ConnectorName } from '#api/connector-names.ts';
import type { ConnectionRecord } from '#api/records/connection.ts';
import { searchConfig } from '#api/search-config.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import type { FoundResult } from './contract.ts';
import { withProviderTime } from './provider-time.ts';
import { connectorTypesOf, foundIn, type SearchQuery } from './search-request.ts';
import { log, metrics } from './search-telemetry.ts';

/** The connected apps that can search by themselves, as far as the filters concern them. */
export function upstreamConnections(
  connections: readonly ConnectionRecord[],
  filters: readonly SearchFilter[],
): ConnectionRecord[] {
  const wantedTypes = connectorTypesOf(filters);
  const wantsMessages = filters.some(
    ({ type, id }) => type === 'contentType' && (id === 'messages' || id === 'chat'),
  );
  return connections.flatMap((joined) => {
    const { connector } = joined;
    const isOfTeam = joined.metadata?.owner?.owner?.['.tag'] === 'team';
    // A team's connection isn't searched itself but through its descendant, and is left out if it
    // has none. Whether upstream search is supported is still read from the joined record.
    const connection = isOfTeam ? joined.descendant : joined;
    const type = connection?.id_attributes?.connector?.type ?? connector?.id_attrs?.type;
    if (!connector?.details?.supports_upstream || !connection || !type) return [];
    if (connection.connection_status?.['.tag'] !== 'connected') return [];
    // With a filter for slack alone, slack is wanted and 'notes' is not; without connector filters
    // it is the other way round, unless messages are asked for.
    const isWanted =
      wantedTypes.includes(type) ||
      // Messages are many: they come only when asked for.
      (type === ConnectorName.slack ? wantsMessages : wantedTypes.length === 0);
    return isWanted ? [connection] : [];
  });
}

/** What each of these apps finds. None fails. */
export function searchUpstream(
  connections: readonly ConnectionRecord[],
  search: SearchQuery,
): Observable<FoundResult[]>[] {
  // The requests start right here, not when somebody subscribes, because an async function runs as
  // soon as it is called.
  return connections.map((connection) => from(searchConnection(connection, search)));
}

async function searchConnection(
  connection: ConnectionRecord,
  { query, filters }: SearchQuery,
): Promise<FoundResult[]> {
  const name = connection.branding?.display_name?.toLowerCase().replace(' ', '');
  const start = performance.now();
  try {
    const results = await getp('hvk-api').fetchUpstreamForConnection(query, connection, filters);
    const namespace = name || 'unknown';
    metrics.recordStatRemote('upstream-latency', performance.now() - start, { namespace });
    // People are taken out before the cut, so they don't use up places that documents could have.
    const documents = results
      .filter(({ recordType }) => !['contact', 'user'].includes(recordType['.tag']))
      .slice(0, searchConfig.maxUpstreamResultsPerConnection);
    return foundIn('upstream', query, documents.map(withProviderTime));
  } catch (error) {
    const { message } = ensureErrorObject(error);
    log.errorRemoteNoPii(`Error fetching upstream search results for ${name}`, message);
    return [];
  }
}
