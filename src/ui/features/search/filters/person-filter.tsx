/*
 * Lets the user narrow results to one person, through a chip or through the bare panel that the
 * folded menu shows. An empty field offers "anyone" and people who are known already; typed text
 * offers itself as a person, followed by what the search finds. Rows, ticks, duplicates and filter
 * ids all rest on one key, the email or else the name. A chosen row becomes a filter or, for
 * "anyone" and for the person already chosen, the removal of one.
 */
import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Typeahead } from '#ui/design/typeahead/typeahead.ts';
import { knownPeopleAtom } from '#ui/features/omnibox/entry.ts';
import { nameOf, PersonAvatar } from '#ui/features/results/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { FilterSearchPanel } from './filter-search-panel.tsx';
import * as styles from './filters.css.ts';
import { PanelChip } from './panel-chip.tsx';
import { useLatestSearch } from './use-latest-search.ts';
import type { FilterOf, PageFilters } from './use-page-filters.ts';

type Person = FilterOf<'person'>['parameters'];

export interface PersonFilterProps {
  pageFilters: Pick<PageFilters, 'person' | 'selectPerson'>;
}

/**
 * Kept outside the components so that it stays the same function between renders;
 * `useLatestSearch` makes a new `run` whenever its search changes.
 */
const searchPeople = async (query: string): Promise<Person[]> =>
  getp('people').performPeopleSearch(query);

/** Rows that are shown before "Show more". */
const firstCount = 5;

export function PersonFilterChip({
  pageFilters,
  onOpen,
}: PersonFilterProps & { onOpen: () => void }) {
  const { t } = useTranslation();
  const person = pageFilters.person?.parameters;
  return (
    <PanelChip
      aria-label={t('filter_bar_person_dropdown_label')}
      isSelected={person !== undefined}
      onOpen={onOpen}
      renderPanel={(close) => <PeopleSearchPanel pageFilters={pageFilters} onClose={close} />}
    >
      {person ? (
        <span className={styles.chosenPerson}>
          <PersonAvatar person={person} size="xsmall" hasNoOutline />
          <span className={styles.chosenName}>{nameOf(person)}</span>
        </span>
      ) : (
        t('people_search_chip_placeholder')
      )}
    </PanelChip>
  );
}

/** The people for what is typed, and those that are worth offering before. */
function usePeopleSearch(selected: Person | undefined) {
  const { status, items, run } = useLatestSearch(searchPeople);
  return {
    handleSearchPeople: run,
    peopleSearchStatus: status,
    peopleResults: items,
    peopleSuggestions: useOfferedPeople(selected),
  };
}

/** Closes when somebody is chosen. Choosing the same person again takes the filter away. */
export function PeopleSearchPanel({
  pageFilters: { person: active, selectPerson },
  onClose,
}: PersonFilterProps & { onClose: () => void }) {
  const { t } = useTranslation();
  const [query, setQuery] = useState('');
  const selected = active?.parameters;
  // Results of the former text stay while a new search is loading. The message about no results
  // waits for the status "done", so a failed search doesn't claim that nobody was found.
  const { handleSearchPeople, peopleSearchStatus, peopleResults, peopleSuggestions } =
    usePeopleSearch(selected);
  // Spaces alone don't count as typing. The search trims its text in the same way, so the list
  // shown and the search agree on what is empty.
  const isTyping = query.trim() !== '';

  const renderRow = (person: Person) => (
    <Typeahead.Row
      key={keyOf(person)}
      value={person}
      className={redactRecordingClassName}
      withTitle={nameOf(person)}
      withSubtitle={person.displayName && person.email}
      withLeftAccessory={<PersonAvatar person={person} size="small" hasNoOutline />}
      withRightAccessory={
        selected && keyOf(selected) === keyOf(person) && <UIIcon src={Check} size="small" />
      }
    />
  );

  return (
    <FilterSearchPanel<Person | 'anyone'>
      query={query}
      onQueryChange={(text) => {
        setQuery(text);
        // Called for emptied text too, which drops the pending search and the old results.
        handleSearchPeople(text);
      }}
      label={t('people_search_empty')}
      placeholder={t('people_search_input_placeholder')}
      // The typed name can be chosen at once.
      loading={false}
      emptyText={undefined}
      offersTyped={isTyping}
      onSelection={(chosen) => {
        // "anyone" is tested first, as it has no key. With a person named Ann chosen and no email
        // known, typing " Ann " gives the trimmed name "Ann", hence the same key, and choosing
        // that row removes the filter; "ann" would be a different person.
        const isNone =
          chosen === 'anyone' || (selected !== undefined && keyOf(chosen) === keyOf(selected));
        // The text goes along as it was typed, untrimmed, even when the filter is removed.
        selectPerson(isNone ? undefined : toPersonFilter(chosen), query);
        onClose();
      }}
      onClose={onClose}
    >
      {isTyping ? (
        <Typeahead.Results results={[toTypedPerson(query)]} renderRow={renderRow} />
      ) : (
        <Typeahead.Results
          results={['anyone'] as const}
          renderRow={(value) => (
            <Typeahead.Row
              key={value}
              value={value}
              withTitle={t('people_filter_anyone_option')}
              withRightAccessory={!selected && <UIIcon src={Check} size="small" />}
            />
          )}
        />
      )}
      <Typeahead.Results
        results={isTyping ? peopleResults : peopleSuggestions}
        initialResults={firstCount}
        showMoreButtonText={t('show_more')}
        renderRow={renderRow}
      />
      {/* The typed name can be chosen all the same. */}
      {isTyping && peopleSearchStatus === 'done' && peopleResults.length === 0 && (
        <Typeahead.Prompt role="status">
          <Text color="subtle">{t('people_search_no_results')}</Text>
        </Typeahead.Prompt>
      )}
    </FilterSearchPanel>
  );
}

/** The user, who is chosen now, and those they work with; each of them once. */
function useOfferedPeople(selected: Person | undefined): Person[] {
  const account = useAccount();
  // Until the atom has a value, the user and the chosen person are offered alone.
  const suggestions = useAtomValue(knownPeopleAtom) ?? [];
  // Without an account all three fields are undefined, the key is empty, and the filter below
  // drops this entry.
  const user: Person = {
    email: account?.email,
    displayName: account?.name?.display_name,
    profilePhotoUrl: account?.profile_photo_url,
  };
  const people = [user, ...(selected ? [selected] : []), ...suggestions];
  // A map keeps the place of the first entry for a key but the value of the last. Keys u, s, s, v
  // give the order u, s, v, with the details of s taken from the suggestions rather than from the
  // filter.
  return [...new Map(people.filter(keyOf).map((person) => [keyOf(person), person])).values()];
}

/**
 * Uses `||`, so an empty email falls back to the name. Somebody known by email and the same name
 * typed by hand have different keys and count as two people.
 */
function keyOf({ email, displayName }: Person): string {
  return email || displayName || '';
}

/** Undefined for somebody of whom nothing is known. */
export function toPersonFilter(person: Person): FilterOf<'person'> | undefined {
  const { email, displayName, profilePhotoUrl } = person;
  // Empty and missing fields are left out altogether, so the filter doesn't carry keys without a
  // value.
  const parameters = {
    ...(email && { email }),
    ...(displayName && { displayName }),
    ...(profilePhotoUrl && { profilePhotoUrl }),
  };
  const id = keyOf(person);
  return id ? { id, type: 'person', parameters } : undefined;
}

/** Somebody whom the search for people doesn't know. */
function toTypedPerson(text: string): Person {
  const name = text.trim();
  // An @ anywhere makes the text an email, otherwise it is a name. Either way the trimmed text
  // becomes the key.
  return name.includes('@') ? { email: name } : { displayName: name };
}
