/*
 * Turns the user's filters into the tagged records that the search routes take.
 * `toSearchHitFilters` holds back channels where they aren't allowed, hands the rest to `convert`
 * and wraps what comes back. `convert` answers undefined for a filter with nothing to send, and
 * that filter then vanishes from the list.
 */
import type { SearchHitFilter } from './records/search-hit.ts';
import type { Instant, SearchFilter } from './search-filter.ts';

/**
 * The user's filters as the search routes take them. Filters that are applied to the results alone
 * are left out, and channels where the search can't be narrowed to them.
 */
export function toSearchHitFilters(
  filters: readonly SearchFilter[],
  { isChannelFilterAllowed }: { isChannelFilterAllowed: boolean },
): SearchHitFilter[] {
  return filters.flatMap((filter) => {
    const isLeftOut = filter.type === 'channel' && !isChannelFilterAllowed;
    const converted = isLeftOut ? undefined : convert(filter);
    return converted ? [{ filter: converted }] : [];
  });
}

function convert({ type, parameters }: SearchFilter): SearchHitFilter['filter'] | undefined {
  switch (type) {
    case 'connector':
      return { '.tag': 'connector_filter', connector_id: parameters.connectorId };
    case 'contentType':
      return { '.tag': 'file_type_filter', file_type: parameters.key };
    case 'person': {
      // The email wins when both are there. Empty texts count as absent, and with neither the
      // filter is dropped and not sent without a person.
      const { email, displayName } = parameters;
      if (!email && !displayName) return undefined;
      return {
        '.tag': 'person_filter',
        ...(email ? { email } : { names: [displayName] }),
        match_creator: true,
        match_last_modifier: true,
        match_sender: true,
        match_all_modifiers: true,
      };
    }
    case 'lastUpdated': {
      const start = toIsoText(parameters.start);
      const end = toIsoText(parameters.end);
      // One usable end is enough; an unreadable date leaves the range open on that side.
      if (!start && !end) return undefined;
      return {
        '.tag': 'time_range_filter',
        ...(start && { start_datetime: start }),
        ...(end && { end_datetime: end }),
      };
    }
    case 'channel': {
      const { channelId, channelName } = parameters;
      return { '.tag': 'channel_filter', channel_id: channelId, channel_name: channelName };
    }
    case 'ocr':
    case 'verified':
      return undefined;
    default:
      // Stops compiling when a new filter type has no case above.
      return type satisfies never;
  }
}

/** Filters also come from addresses, which anybody may have written. */
function toIsoText(instant: Instant | null | undefined): string | undefined {
  // `new Date(null)` is the epoch, so null would otherwise turn into a date in 1970.
  if (instant === undefined || instant === null) return undefined;
  const date = new Date(instant);
  // `toISOString` throws a RangeError on an invalid date, so that is tested first.
  return Number.isNaN(date.getTime()) ? undefined : date.toISOString();
}
