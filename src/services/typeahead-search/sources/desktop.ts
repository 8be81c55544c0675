/*
 * Makes three sources out of the native service: applications, local files and recent files. Each
 * native stream of entries is gathered into one list of documents, which `desktopSource` scores,
 * sorts and caps. The sources differ in what they call, how an entry becomes a document and, for
 * local files, in a config switch. None of their ids is among the slow sources of `runSources`, so
 * the first rows wait briefly for them.
 */
import { concat, map, type Observable, toArray } from 'rxjs';
import { blankSearchResult } from '#api/blank-search-result.ts';
import type { ConnectorInfo } from '#api/search-result.ts';
import { get } from '#mesh/services.ts';
import { localConnectorInfos } from '#services/connectors/local-connectors.ts';
import type { DesktopApplication, LocalFileEntry } from '#services/native/contract.ts';
import { toLocalFileResult } from '#services/native/local-file-result.ts';
import type { FoundDocument, SourceId } from '#typeahead/model.ts';
import { capOfType } from '#typeahead/ranking/limit-rows.ts';
import { applicationId } from '#typeahead/row-ids.ts';
import { isOffered } from '../offered-services.ts';
import { makeScoredResult, sortRows } from './make-rows.ts';
import { isPlainQuery } from './predicates.ts';
import { defineTypeaheadSource, type SourceContext, type TypeaheadSource } from './source.ts';

/** What this machine has: the service runs them after all others. */
export const desktopSources: readonly TypeaheadSource[] = [
  desktopSource('desktop-applications', 'desktop-application', (query) =>
    toDocuments(get('pelloc-native').searchApplications(query), toApplicationResult),
  ),
  desktopSource(
    'desktop-local-files',
    'desktop-file',
    // Names are found in a moment: they shouldn't come too late for the first rows.
    (query) => concat(findFiles(query, false), findFiles(query, true)),
    ({ config }) => config.isTypeaheadOSSearchEnabled === 'V1',
  ),
  desktopSource('recent-files', 'desktop-file', (query) =>
    toDocuments(
      get('pelloc-native').searchRecentFiles(query),
      fileMapper(localConnectorInfos.recentFile),
    ),
  ),
];

function desktopSource(
  id: SourceId,
  type: 'desktop-application' | 'desktop-file',
  find: (query: string) => Observable<FoundDocument[]>,
  isWanted: (context: SourceContext) => boolean = () => true,
): TypeaheadSource {
  // `runSearch` asks the predicate before it runs a source, so `find` reaches for the native
  // service after `isOffered` has agreed.
  return {
    id,
    predicate: (query, mode, context) =>
      (mode === 'default' || mode === 'find') &&
      isPlainQuery(query, context) &&
      isWanted(context) &&
      isOffered('pelloc-native'),
    search: defineTypeaheadSource(id, (query, mode, context) => {
      const make = makeScoredResult(type, query, mode, context);
      const { config, caps, cache } = context;
      // Runs for each list that `find` emits. Local files emit two, names and then contents, and
      // each is capped by itself, so together they may bring up to twice the cap. Sorting comes
      // before the cut: otherwise the cap would keep what arrived first instead of what ranks
      // first.
      return find(query).pipe(
        map((documents) =>
          sortRows(
            documents.map((item) => make(item.uuid, item, { hits: cache.getHits(item.uuid) })),
          ).slice(0, capOfType(type, { query, mode, config, caps })),
        ),
      );
    }),
  };
}

/**
 * `isInContents` chooses between names and contents. The caller joins both with `concat`, so the
 * search in contents is subscribed to once the one for names has completed.
 */
function findFiles(query: string, isInContents: boolean): Observable<FoundDocument[]> {
  return toDocuments(
    get('pelloc-native').searchLocalFiles(query, [], isInContents, []),
    fileMapper(localConnectorInfos.localFile),
  );
}

/** The entries come one by one. */
function toDocuments<Entry>(
  entries$: Observable<Entry>,
  toDocument: (entry: Entry) => FoundDocument,
): Observable<FoundDocument[]> {
  // Nothing comes out before the entries end, and a stream without entries gives an empty list. If
  // the first list is not complete within the time limit of `runSources`, the entries found until
  // then are lost.
  return entries$.pipe(map(toDocument), toArray());
}

/**
 * Local and recent files share one entry shape; the connector given here is what tells their
 * documents apart.
 */
function fileMapper(connectorInfo: ConnectorInfo): (entry: LocalFileEntry) => FoundDocument {
  return (entry) => toLocalFileResult(entry, connectorInfo);
}

function toApplicationResult({
  path,
  name,
  icon,
  type,
  version,
}: DesktopApplication): FoundDocument {
  // The blank result has to come first, so that the fields below replace its own.
  return {
    ...blankSearchResult,
    uuid: applicationId(path),
    title: name,
    url: path,
    description: path,
    connectorInfo: localConnectorInfos.application,
    displayIconOverride: { '.tag': 'url', icon: { '.tag': 'url', url: icon } },
    recordType: { '.tag': 'vesk_desktop_application' },
    desktopApplicationMetadata: { type, version },
  };
}
