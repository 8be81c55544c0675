/*
 * Offers filters for the operator at the end of a query. The operator's keyword picks the type,
 * the choices of that type are turned into filters, and those stay that begin like the typed value
 * and aren't in the query yet. Without an operator in progress there is nothing to offer.
 */
import type { ConnectorRecord } from '#api/records/connection.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { getUiLocale } from '#i18n/i18n.ts';
import { foldText } from '../matching/folded-text.ts';
import {
  connectionToFilter,
  contentTypeOptions,
  contentTypeToFilter,
  lastUpdatedRanges,
  personToFilter,
  timeRangeToFilter,
} from './filter-options.ts';
import { getFilterName } from './filter-texts.ts';
import { filterTokenValue, operatorOf, parseFilterInProgress, splitAtBlanks } from './operators.ts';

/** What there is to choose from. */
export interface FilterChoices {
  connections: readonly { connector?: ConnectorRecord | undefined }[];
  people: readonly {
    email?: string | undefined;
    displayName?: string | undefined;
    profilePhotoUrl?: string | undefined;
  }[];
}

/** Filters for the operator that is being typed, by their names; times begin with the shortest. */
export function suggestFilters(query: string, choices: FilterChoices): SearchFilter[] {
  const { filterType, query: typed } = parseFilterInProgress(query);
  if (!filterType) return [];
  // The word being typed is left out, or a complete "in:slack" would hide its own suggestion.
  // Lower case matches what `operatorOf` gives.
  const others = new Set(splitAtBlanks(query.toLowerCase()).slice(0, -1));
  const fitting = filtersOfType(filterType, choices).filter(
    (filter) => begins(filter, typed) && !others.has(operatorOf(filter) ?? ''),
  );
  // Sorting by name would put "Last 12 months" before "Last 24 hours".
  if (filterType === 'lastUpdated') return fitting;
  return fitting
    .map((filter) => ({ filter, name: getFilterName(filter) }))
    .sort((a, b) => a.name.localeCompare(b.name, getUiLocale()))
    .map(({ filter }) => filter);
}

function filtersOfType(
  type: SearchFilter['type'],
  { connections, people }: FilterChoices,
): SearchFilter[] {
  switch (type) {
    case 'connector':
      return connections.flatMap((connection) => connectionToFilter(connection) ?? []);
    case 'contentType':
      return contentTypeOptions.map(contentTypeToFilter);
    case 'person':
      return people.flatMap((person) => personToFilter(person) ?? []);
    case 'lastUpdated':
      // Neither of these two keys names a fixed span to count back, so they aren't offered.
      return lastUpdatedRanges()
        .filter(({ key }) => key !== 'any-date' && key !== 'custom')
        .map(timeRangeToFilter);
    default:
      return [];
  }
}

/** By what is typed for the filter, or by any word of its name. */
function begins(filter: SearchFilter, typed: string): boolean {
  const words = foldText(getFilterName(filter)).split(/\s+/);
  // For "Google Drive" these include "google_drive", "google" and "drive", so "driv" fits. With
  // nothing typed yet every filter fits, because any text starts with an empty one.
  const texts = [foldText(filterTokenValue(filter)), words.join('_'), ...words];
  return texts.some((text) => text.startsWith(foldText(typed)));
}
