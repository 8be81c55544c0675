import { useMemo, useRef, useState } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { withFittingChannels } from '#typeahead/search-filters/channel-filters.ts';
import {
  type DetectedFilter,
  describeFilters,
  getNlpContentTypeFilterValue,
} from '#ui/features/results/entry.ts';
import { useFilterReports } from './filter-reports.ts';

export type FilterOf<Type extends SearchFilter['type']> = Extract<SearchFilter, { type: Type }>;

export interface FilterChangeOptions {
  /** The cloud doesn't look for filters in the words of the query. */
  disableNlpQueryUnderstanding?: boolean;
  /** The search is no longer for the same kind of pictures or films. */
  shouldClearMatchType?: boolean;
}

export interface PageFiltersOptions {
  query: string;
  /** The filters of the search that is shown. */
  activeFilters: readonly SearchFilter[];
  /** Filters that the cloud has found in the query. */
  detectedFilters: readonly DetectedFilter[];
  /** Searches again with the changed filters. */
  onChange: (filters: readonly SearchFilter[], options: FilterChangeOptions) => void;
}

export type PageFilters = ReturnType<typeof usePageFilters>;

/**
 * What the search is narrowed to. A choice shows at once, before the page has gone to the new search,
 * so that several can be made in a row.
 */
export function usePageFilters({
  query,
  activeFilters,
  detectedFilters,
  onChange,
}: PageFiltersOptions) {
  const reports = useFilterReports(query);
  const [filters, setFilters] = useState(activeFilters);
  const latest = useRef(filters);
  const activeKey = describeFilters(activeFilters);
  const [shownKey, setShownKey] = useState(activeKey);
  if (shownKey !== activeKey) {
    // Somebody went to another search, or back.
    setShownKey(activeKey);
    setFilters(activeFilters);
    latest.current = activeFilters;
  }

  return useMemo(() => {
    const shownContentType = (all: readonly SearchFilter[]) =>
      all.find(({ type }) => type === 'contentType')?.id ??
      getNlpContentTypeFilterValue(detectedFilters);
    const change = (wanted: readonly SearchFilter[], options: FilterChangeOptions = {}) => {
      const next = withFittingChannels(wanted);
      latest.current = next;
      setFilters(next);
      onChange(next, options);
    };
    const find = <Type extends SearchFilter['type']>(type: Type) =>
      latest.current.find((filter): filter is FilterOf<Type> => filter.type === type);
    const without = (type: SearchFilter['type']) =>
      latest.current.filter((filter) => filter.type !== type);
    const toggle = (filter: SearchFilter) => {
      const isSame = ({ id, type }: SearchFilter) => id === filter.id && type === filter.type;
      const others = latest.current.filter((active) => !isSame(active));
      const isAdded = others.length === latest.current.length;
      const reported = { veskFilterName: filter.id, veskFilterType: filter.type };
      reports[isAdded ? 'select' : 'deselect'](reported);
      change(isAdded ? [...others, filter] : others);
    };

    return {
      filters,
      connectors: filters.filter((filter) => filter.type === 'connector'),
      channels: filters.filter((filter) => filter.type === 'channel'),
      contentType: filters.find((filter) => filter.type === 'contentType'),
      lastUpdated: filters.find((filter) => filter.type === 'lastUpdated'),
      person: filters.find((filter) => filter.type === 'person'),
      /** The kind of content that the user has chosen, or that was found in the query. */
      shownContentType: shownContentType(filters),

      toggleConnector: (filter: FilterOf<'connector'>) => toggle(filter),
      toggleChannel: (filter: FilterOf<'channel'>) => toggle(filter),
      clearConnectors: () => change(without('connector')),
      clearAll: () => change([], { shouldClearMatchType: true }),

      /** Choosing the same one again takes it away. */
      selectContentType(chosen?: FilterOf<'contentType'>) {
        const current = shownContentType(latest.current);
        const veskFilterType = 'file_type';
        if (current && (!chosen || chosen.id === current)) {
          reports.deselect({ veskFilterName: reportedName(current), veskFilterType });
        }
        const isNew = chosen !== undefined && chosen.id !== current;
        if (isNew) {
          reports.select({ veskFilterName: reportedName(chosen.id), veskFilterType });
          reports.click({ filterName: chosen.id, filterType: veskFilterType });
        }
        const isSameMedium =
          (chosen?.id === 'image' || chosen?.id === 'video') &&
          chosen.id === find('contentType')?.id;
        change([...without('contentType'), ...(isNew ? [chosen] : [])], {
          // Otherwise the query's words would narrow it again.
          disableNlpQueryUnderstanding: !isNew,
          shouldClearMatchType: !isSameMedium,
        });
      },

      selectLastUpdated(chosen?: FilterOf<'lastUpdated'>) {
        const name = chosen?.id ?? 'any-date';
        reports.select({
          veskFilterName: `date_${name.replaceAll('-', '_')}`,
          veskFilterType: 'last_updated',
        });
        change([...without('lastUpdated'), ...(chosen ? [chosen] : [])]);
      },

      /** @param peopleSearchQuery what was typed to find them. */
      selectPerson(chosen: FilterOf<'person'> | undefined, peopleSearchQuery: string) {
        const old = find('person')?.parameters.email;
        const email = chosen?.parameters.email;
        const reported = {
          veskFilterName: 'people',
          veskFilterType: 'people',
          peopleSearchQuery,
        };
        if (old && old !== email) {
          reports.deselect({ ...reported, veskFilter: old, peopleSelected: old });
        }
        if (chosen) {
          reports.select({ ...reported, peopleSelected: email });
          reports.click({ filterType: 'people' });
        }
        change([...without('person'), ...(chosen ? [chosen] : [])]);
      },
    };
  }, [filters, detectedFilters, onChange, reports]);
}

/** Reports have called it so since before there were other messages. */
function reportedName(contentType: string): string {
  return contentType === 'messages' ? 'chat' : contentType;
}
