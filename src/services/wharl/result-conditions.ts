/*
 * Turns the filters of a search into one tree of conditions on the JSON of stored results. The
 * filters first take their wire form, then each becomes a condition by its tag, and the tree joins
 * them so that a result has to meet them all. Where a filter may match in several fields, its
 * condition is an `any` over those fields.
 */
import type { SearchHitFilter } from '#api/records/search-hit.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { toSearchHitFilters } from '#api/search-hit-filters.ts';
import {
  buildUpdateTimeConditions,
  type JsonCondition,
} from '#services/connectors/update-time-conditions.ts';

import { chatAppOrigin } from '#typeahead/is-on-this-machine.ts';
import { browserHistoryConnectorId } from '#typeahead/search-filters/filter-options.ts';

type WireFilter = SearchHitFilter['filter'];

const isFromChatApp: JsonCondition = {
  type: 'comparison',
  path: '$.dataSource.origin',
  operator: 'Equals',
  value: chatAppOrigin,
};

export const isNotFromChatApp: JsonCondition = { ...isFromChatApp, operator: 'NotEquals' };

/** What the stored results of a search have to fulfil: all filters but, of several apps, only one. */
export function buildWharlConditions(
  filters: readonly SearchFilter[],
  further: readonly JsonCondition[] = [],
): JsonCondition {
  const wire = toSearchHitFilters(filters, { isChannelFilterAllowed: true }).map(
    ({ filter }) => filter,
  );
  const apps = wire.filter((filter) => filter['.tag'] === 'connector_filter');
  const others = wire.filter((filter) => !apps.includes(filter));
  // Two apps and a file type become all(any(app, app), file type): a result belongs to one app, so
  // requiring both would find nothing. Without app filters the group is left out.
  return {
    type: 'all',
    conditions: [
      ...(apps.length ? [any(apps.map(toCondition))] : []),
      ...others.map(toCondition),
      ...further,
    ],
  };
}

function toCondition(filter: WireFilter): JsonCondition {
  switch (filter['.tag']) {
    case 'connector_filter':
      // Each page names the app that it belongs to, and the profile that it was visited with.
      if (filter.connector_id === browserHistoryConnectorId) {
        return equals('$.recordType.".tag"', 'browser_tab');
      }
      // The filter's id may stand in the record as type, name or id, and one match is enough. The
      // quotes keep the dot of ".tag" from being read as a step of the path.
      return any(
        ['connectorType.".tag"', 'connectorName', 'connectorId'].map((field) =>
          equals(`$.connectorInfo.${field}`, filter.connector_id),
        ),
      );
    case 'file_type_filter':
      return any(
        ['fileTypeInfo.id', 'logicalType'].map((field) => equals(`$.${field}`, filter.file_type)),
      );
    case 'channel_filter': {
      // Addresses of searches name a channel, and leave out its id.
      const name = textOrNothing(filter.channel_name)?.replace(/^#\s*/, '');
      // The name is compared with and without its mark: "#general" is cut to "general", then
      // "general" and "# general" both match. A given id is one more alternative, not a further
      // demand.
      return any([
        ...(filter.channel_id ? [equals('$.channel.id', filter.channel_id)] : []),
        ...(name ? [name, `# ${name}`].map((it) => equals('$.channel.name', it)) : []),
      ]);
    }
    case 'time_range_filter':
      return buildUpdateTimeConditions({
        start_datetime: textOrNothing(filter.start_datetime),
        end_datetime: textOrNothing(filter.end_datetime),
      });
    case 'person_filter':
      return any(people.map((person) => isPerson(person, filter)));
    // Skipping an unknown filter would bring results that it should have kept out, so the whole
    // search fails instead.
    default:
      throw new Error(`The local index knows no filter "${filter['.tag']}"`);
  }
}

/** Whoever had to do with the document. */
const people = ['creator', 'lastModifier', 'sender', 'filteredModifier.author'];

/** By e-mail address or, when only a name was typed, by that. */
function isPerson(person: string, { email, names }: WireFilter): JsonCondition {
  // An address has to match exactly and makes the names irrelevant. Without one, each name is an
  // alternative that needs to be only a part of the display name.
  if (typeof email === 'string') return equals(`$.${person}.email`, email);
  return any(
    (Array.isArray(names) ? names : []).map((name) => ({
      type: 'comparison',
      path: `$.${person}.displayName`,
      operator: 'Contains',
      value: String(name),
    })),
  );
}

const textOrNothing = (value: unknown) => (typeof value === 'string' ? value : undefined);

const any = (conditions: readonly JsonCondition[]): JsonCondition => ({ type: 'any', conditions });

/**
 * Values are compared as text, so a number or a boolean is turned into its string first.
 */
const equals = (path: string, value: unknown): JsonCondition => ({
  type: 'comparison',
  path,
  operator: 'Equals',
  value: String(value),
});
