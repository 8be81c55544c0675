/*
 * Decides in memory which items pass the filters set on a search. createFilter wraps a few field
 * readers into a function that takes a list and its filters, and passes sends each filter to the
 * reader for its kind. The exported functions share that logic and differ in the fields they read
 * and the kinds they can test. The order of the items is kept, and nothing is remembered between
 * calls.
 */
import type { SearchHitFilter } from '#api/records/search-hit.ts';
import type { Stack } from '#api/records/stack.ts';
import { foldText } from '#typeahead/matching/folded-text.ts';
import type { FoundDocument, RecommendedDocument, StackItemRecord } from '#typeahead/model.ts';
import { browserHistoryConnectorId } from '#typeahead/search-filters/filter-options.ts';

type WireFilter = SearchHitFilter['filter'];

/** Whether an item passes a filter of each kind. Without a test none does. */
interface FilterTests<Item> {
  connector?(item: Item, connectorId: unknown): boolean;
  contentType?(item: Item, fileType: unknown): boolean;
  person?(item: Item, filter: WireFilter): boolean;
  /** When it was last changed, in milliseconds since the epoch. */
  updatedMs(item: Item): number | null | undefined;
}

/**
 * Applies the filters of a search to what is known here, as the cloud applies them to its results: all
 * of them have to hold, but of several apps one.
 */
function createFilter<Item>(tests: FilterTests<Item>) {
  return <Some extends Item>(
    items: readonly Some[],
    filters: readonly SearchHitFilter[],
  ): readonly Some[] => {
    // Hands back the very same array, not a copy: filterRecommendations keys its caches by list,
    // so a fresh array here would mean a new index for each search.
    if (filters.length === 0) return items;
    const all = filters.map(({ filter }) => filter);
    // Connector filters are alternatives, the rest add up. With connectors A and B and a time
    // range, an item from B passes if its time is in range. A missing connector test counts as no
    // match, so one such filter then empties the list.
    const connectors = all.filter((filter) => filter['.tag'] === 'connector_filter');
    return items.filter(
      (item) =>
        (connectors.length === 0 ||
          connectors.some((filter) => tests.connector?.(item, filter.connector_id))) &&
        all.every((filter) => passes(item, filter, tests)),
    );
  };
}

function passes<Item>(item: Item, filter: WireFilter, tests: FilterTests<Item>): boolean {
  switch (filter['.tag']) {
    case 'time_range_filter':
      return isWithin(tests.updatedMs(item), filter);
    case 'person_filter':
      return Boolean(tests.person?.(item, filter));
    case 'file_type_filter':
      return Boolean(tests.contentType?.(item, filter.file_type));
    // Connector filters end up here, already settled by createFilter; failing them would undo its
    // either-or.
    default:
      return true;
  }
}

function isWithin(time: number | null | undefined, filter: WireFilter): boolean {
  const { start_datetime: start, end_datetime: end } = filter;
  // A time that is missing or 0 fails, and so does a range with neither end.
  if (!time || (!start && !end)) return false;
  // Both ends are inclusive and an absent one is open: a start that parses to 1000 lets 1000 pass
  // and stops 999. An unparseable date gives NaN, which fails the comparison.
  const isAfter = typeof start !== 'string' || time >= Date.parse(start);
  return isAfter && (typeof end !== 'string' || time <= Date.parse(end));
}

interface Somebody {
  email?: string | undefined;
  displayName?: string | undefined;
}

/** By e-mail address or, when only a name was typed, by that. */
function isPerson(person: Somebody | null | undefined, { email, names }: WireFilter): boolean {
  // A given address settles the matter alone; names aren't tried after it.
  if (typeof email === 'string') return person?.email?.toLowerCase() === email.toLowerCase();
  const name = foldText(person?.displayName ?? '');
  // Part of a name is enough, so "ann" is found in "joanna". Somebody without a name never
  // matches, not even a blank typed one.
  return (
    Boolean(name) &&
    Array.isArray(names) &&
    names.some((typed) => name.includes(foldText(String(typed))))
  );
}

export const applyResultFilters = createFilter<FoundDocument | RecommendedDocument>({
  connector({ connectorInfo, recordType }, id) {
    if (id === browserHistoryConnectorId) return recordType?.['.tag'] === 'browser_tab';
    const type = connectorInfo?.connectorType;
    const tag = typeof type === 'object' ? type['.tag'] : type;
    return tag === id || connectorInfo?.connectorName === id;
  },
  contentType: ({ fileTypeInfo, logicalType }, fileType) =>
    fileTypeInfo?.id === fileType || logicalType === fileType,
  person(item, filter) {
    const { creator, lastModifier, sender } = item;
    const modifier = 'filteredModifier' in item ? item.filteredModifier?.author : undefined;
    // A role counts only when the filter sets its flag, and one matching role is enough.
    return Boolean(
      (filter.match_creator && isPerson(creator, filter)) ||
        (filter.match_last_modifier && isPerson(lastModifier, filter)) ||
        (filter.match_sender && isPerson(sender, filter)) ||
        (filter.match_all_modifiers && isPerson(modifier, filter)),
    );
  },
  updatedMs: ({ providerUpdateAtMs }) => providerUpdateAtMs,
});

export const applyStackItemFilters = createFilter<StackItemRecord>({
  // The address from the description carries no name, so a filter by name can match only through
  // the creator.
  person: ({ creator, description }, filter) =>
    Boolean(filter.match_creator) &&
    (isPerson(creator, filter) || isPerson({ email: description?.creatorEmail }, filter)),
  // Seconds become milliseconds, 1700 turning into 1700000, to compare with Date.parse. A 0 or
  // missing time stays as it is, for isWithin to reject.
  updatedMs: ({ lastModifiedTime }) => lastModifiedTime && lastModifiedTime * 1000,
});

export const applyStackFilters = createFilter<Stack>({
  person({ sharing_data }, filter) {
    const hasMember = (permission: string) =>
      (sharing_data?.members ?? []).some(({ subject, permission: own }) => {
        if (own?.['.tag'] !== permission || subject?.['.tag'] !== 'user') return false;
        return isPerson({ email: subject.email, displayName: subject.display_name }, filter);
      });
    // Owners stand for creators and writers for modifiers. The permission has to be equal, so an
    // owner isn't found by the modifier flag alone.
    return Boolean(
      (filter.match_creator && hasMember('owner')) ||
        (filter.match_all_modifiers && hasMember('write')),
    );
  },
  updatedMs: ({ last_modified_time_utc_sec: time }) => time && time * 1000,
});
