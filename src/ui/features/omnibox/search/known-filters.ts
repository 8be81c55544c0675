import { atom } from 'jotai';
import { Observable } from 'rxjs';
import type { SearchFilter } from '#api/search-filter.ts';
import { i18n } from '#i18n/i18n.ts';
import {
  connectionToFilter,
  contentTypeOptions,
  contentTypeToFilter,
  lastUpdatedRanges,
  localFilesFilter,
  personToFilter,
  timeRangeToFilter,
} from '#typeahead/search-filters/filter-options.ts';
import { operatorOf } from '#typeahead/search-filters/operators.ts';
import { connectionsByTypeAtom } from '#ui/features/connectors/entry.ts';
import { followed } from '#ui/page/followed.ts';
import { settingAtom } from '#ui/page/settings/settings-store.ts';
import { accountAtom } from '#ui/page/sign-in/sign-in.ts';
import { knownPeopleAtom } from './known-people.ts';

const languageAtom = followed(
  () =>
    new Observable<string>((subscriber) => {
      const tell = () => subscriber.next(i18n.language);
      tell();
      return i18n.onChange(tell);
    }),
);

/** What the results on the page are narrowed to. Empty on other pages. */
export const filtersOfResultsAtom = atom<readonly SearchFilter[]>([]);

/** The user, for whom people type "from:me". Others may have names that begin so. */
const ownFilterAtom = atom((get): SearchFilter[] => {
  const { email, name, profile_photo_url: profilePhotoUrl } = get(accountAtom) ?? {};
  const person = personToFilter({ email, displayName: name?.display_name, profilePhotoUrl });
  return person ? [{ ...person, id: 'me' }] : [];
});

/** Every filter that the user could set, under the names that it has in their language. */
export const knownFiltersAtom = atom((get): readonly SearchFilter[] => {
  get(languageAtom);
  const offered = [
    ...[...get(connectionsByTypeAtom).values()].flatMap((it) => connectionToFilter(it) ?? []),
    ...(get(settingAtom('localFiles'))?.enabled ? [localFilesFilter()] : []),
    ...contentTypeOptions.map(contentTypeToFilter),
    ...get(ownFilterAtom),
    ...(get(knownPeopleAtom) ?? []).flatMap((person) => personToFilter(person) ?? []),
    ...lastUpdatedRanges()
      .filter(({ key }) => key !== 'custom')
      .map(timeRangeToFilter),
  ];
  // Days of the user's own choice, and people whom no list has.
  const others = get(filtersOfResultsAtom).filter(({ id }) => !offered.some((it) => it.id === id));
  return [...offered, ...others];
});

export const knownFiltersByIdAtom = atom(
  (get): ReadonlyMap<string, SearchFilter> =>
    new Map(get(knownFiltersAtom).map((filter) => [filter.id, filter])),
);

/** As they are typed: "in:slack". */
export const knownOperatorsAtom = atom(
  (get): ReadonlySet<string> =>
    new Set(get(knownFiltersAtom).flatMap((it) => operatorOf(it) ?? [])),
);
