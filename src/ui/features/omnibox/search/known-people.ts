import { defer, expand, switchMap, timer } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { followed } from '#ui/page/followed.ts';

/** Milliseconds between two looks. The first list comes seconds after the first sign-in. */
const lookIntervalMs = { empty: 3000, known: 5 * 60_000 };

/** Those with whom the user works. */
export const knownPeopleAtom = followed(() => {
  const people$ = defer(() => getp('typeahead-search').getPeopleRecommendations());
  return people$.pipe(
    expand(({ length }) =>
      timer(length ? lookIntervalMs.known : lookIntervalMs.empty).pipe(switchMap(() => people$)),
    ),
  );
});
