/*
 * Narrows a search to channels through a chip whose panel holds a search field and a list to tick.
 * While the field is blank the list comes from recommendations in an atom of the module; once
 * something is typed it comes from a remote search run through useLatestSearch. Both kinds of
 * results become filters through toChannelFilter, and choosing a row hands its filter to
 * toggleChannel. What is chosen lives in the page filters, so the chip and the panel read the same
 * list and only the typed text is state here.
 */
import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { catchError, from, of } from 'rxjs';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ChannelResult } from '#services/hvk-api/contract.ts';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { Typeahead } from '#ui/design/typeahead/typeahead.ts';
import { followed } from '#ui/page/followed.ts';
import { FilterSearchPanel } from './filter-search-panel.tsx';
import { PanelChip } from './panel-chip.tsx';
import { useLatestSearch } from './use-latest-search.ts';
import type { FilterOf, PageFilters } from './use-page-filters.ts';

export interface ChannelFilterProps {
  pageFilters: Pick<PageFilters, 'channels' | 'toggleChannel'>;
}

const log = tagged('useChannelSearch');

/**
 * A failed fetch is logged and becomes an empty list. The panel takes undefined for "still
 * loading", so the fallback is what lets a failure count as an answer.
 */
const recommendationsAtom = followed(() => {
  log.debug('[search] - fetching channel recommendations');
  return from(getp('typeahead-search').getChannelRecommendations()).pipe(
    catchError((error: unknown) => {
      log.errorRemoteNoPii('Error fetching channel recommendations:', error);
      return of<ChannelResult[]>([]);
    }),
  );
});

async function searchChannels(query: string): Promise<ChannelResult[]> {
  log.debug('[search] - searching for channels');
  // Names are checked for a space or a comma in the brand SlackChannel alone: "ada, bob" is
  // dropped there, while "Team plans" of another brand stays.
  const channels = await getp('hvk-api').fetchChannelSearchResults(query);
  // Conversations of several people, which are called after them.
  return channels.filter(
    ({ name, brandedType }) => brandedType !== 'SlackChannel' || !/[ ,]/.test(name),
  );
}

export function ChannelFilterChip({
  pageFilters,
  onOpen,
}: ChannelFilterProps & { onOpen: () => void }) {
  const { t } = useTranslation();
  const count = pageFilters.channels.length;
  return (
    <PanelChip
      aria-label={t('filter_bar_channel_dropdown_label')}
      isSelected={count > 0}
      onOpen={onOpen}
      renderPanel={(close) => <ChannelSearchPanel pageFilters={pageFilters} onClose={close} />}
    >
      {count > 0 ? t('num_channels', { count }) : t('channel_filter_chip_placeholder')}
    </PanelChip>
  );
}

/** The channels for what is typed; those that the user reads most while nothing is. */
function useChannelSearch() {
  const [channelQuery, setQuery] = useState('');
  const { status, items: found, run } = useLatestSearch(searchChannels);
  const recommendations = useAtomValue(recommendationsAtom);
  // Blanks alone count as nothing typed, so they still show the recommendations.
  const isZeroQuery = channelQuery.trim() === '';
  return {
    channelQuery,
    setChannelQuery(text: string) {
      setQuery(text);
      run(text);
    },
    isZeroQuery,
    channels: isZeroQuery ? (recommendations ?? []) : found,
    isLoading: isZeroQuery ? recommendations === undefined : status === 'loading',
  };
}

/** Stays open, so that several channels can be chosen. */
export function ChannelSearchPanel({
  pageFilters: { channels: active, toggleChannel },
  onClose,
}: ChannelFilterProps & { onClose: () => void }) {
  const { t } = useTranslation();
  const { channelQuery, setChannelQuery, isZeroQuery, channels, isLoading } = useChannelSearch();
  const isActive = (name: string) => active.some(({ id }) => id === name);
  const filters = channels.map(toChannelFilter);
  // What is chosen comes first and is taken out of the recommendations, so that it isn't listed
  // again below: with "general" chosen and "random", "general" recommended, the rows are general,
  // random. Found channels keep their order and are merely ticked.
  const shown = isZeroQuery ? [...active, ...filters.filter(({ id }) => !isActive(id))] : filters;

  // Rows win over both notices: loading shows while there are none, and the empty text needs a
  // typed query that is no longer loading and has no rows.
  return (
    <FilterSearchPanel<FilterOf<'channel'>>
      query={channelQuery}
      onQueryChange={setChannelQuery}
      label={t('channel_search_empty')}
      placeholder={t('channel_search_input_placeholder')}
      loading={isLoading && shown.length === 0}
      emptyText={
        isZeroQuery || isLoading || shown.length > 0 ? undefined : t('channel_search_no_results')
      }
      onSelection={toggleChannel}
      onClose={onClose}
    >
      <Typeahead.Results
        title={t('relevant_channels')}
        results={shown}
        renderRow={(filter) => (
          <Typeahead.Row
            key={filter.id}
            value={filter}
            withTitle={filter.id}
            withLeftAccessory={<Checkbox readOnly checked={isActive(filter.id)} />}
          />
        )}
      />
    </FilterSearchPanel>
  );
}

/**
 * The name serves as the id, which is what isActive compares; the uuid travels along in the
 * parameters.
 */
export function toChannelFilter({ name, uuid, type }: ChannelResult): FilterOf<'channel'> {
  const channelType = type ?? 'channel_type_unset';
  return {
    id: name,
    type: 'channel',
    parameters: { channelId: uuid, channelName: name, channelType },
  };
}
