/*
 * Connects the shared FindBar of the design system to the search in a document. It keeps the typed
 * term, hands it to the search after a pause, and turns the result into the status text and the
 * states of the bar. Steps from the bar go to the next or previous hit, unless the term hasn't
 * been searched yet: then the step starts that search instead.
 */
import { type RefObject, useEffect, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { FindBar } from '#ui/design/find-bar/find-bar.tsx';
import type { TextInputHandle } from '#ui/design/text-field/text-input-element.tsx';
import type { KeyBinding } from '../../keys/key-binding.ts';
import { KeyboardBindings } from '../../keys/keybinding-registry.tsx';
import * as styles from './find-in-doc-search-bar.css.ts';
import type { FindInDocument } from './use-find-in-doc.ts';

/** Milliseconds after the last letter. */
const searchDelay = 200;

/** Where the user writes what is searched for, and goes from hit to hit. */
export function FindInDocSearchBar({ find }: { find: FindInDocument }) {
  const intl = useIntl();
  const input = useRef<TextInputHandle>(null);
  const [term, setTerm] = useState('');
  const { result, close, next, previous, search } = find;
  // Set before each search and compared on each step. It's a ref since nothing on screen depends
  // on it.
  const searched = useRef('');
  const searchNow = () => {
    searched.current = term;
    search(term);
  };
  const latestSearch = useRef(searchNow);
  useEffect(() => {
    latestSearch.current = searchNow;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each letter begins the time anew
  useEffect(() => {
    // A step may already have searched the term before the time is up. The late call does no harm,
    // since the search ignores a term that it already has.
    const timer = setTimeout(() => latestSearch.current(), searchDelay);
    return () => clearTimeout(timer);
  }, [term]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each time it's opened
  useEffect(() => input.current?.focus(), [find.openings]);

  const count = result?.hits.length ?? 0;
  const field = intl.formatMessage({ id: 'uDh1dX', defaultMessage: 'Search in this document' });
  // Counts from one for the reader: index 4 of 12 hits reads "5 of 12", and no hits read "0 of 0".
  // It's undefined until something is searched for.
  const status =
    result &&
    intl.formatMessage(
      { id: 'hK6Sbz', defaultMessage: '{currentResult} of {totalResults}' },
      { currentResult: count > 0 ? result.current + 1 : 0, totalResults: count },
    );
  return (
    <>
      <KeyboardBindings name="find_in_doc" keyboardBindings={useBindings(find, input)} />
      <FindBar
        ref={input}
        className={styles.bar}
        value={term}
        onChange={setTerm}
        status={status}
        isInvalid={result !== undefined && count === 0}
        canGo={count > 1}
        onGo={(step, method) => {
          // Who is quicker than the search doesn't mean the hits of the last word.
          if (searched.current !== term) searchNow();
          else if (step < 0) previous(method);
          else next(method);
        }}
        onClose={close}
        labels={{
          field,
          placeholder: field,
          previous: intl.formatMessage({ id: 'zqVjrn', defaultMessage: 'Find previous' }),
          next: intl.formatMessage({ id: 'W4xtVb', defaultMessage: 'Find next' }),
          close: intl.formatMessage({ id: 'OQXRhL', defaultMessage: 'Close search' }),
        }}
      />
    </>
  );
}

function useBindings(
  { close }: FindInDocument,
  input: RefObject<TextInputHandle | null>,
): readonly KeyBinding[] {
  // Lets bindings that are made only once call the close function of the latest render.
  const latest = useRef(close);
  useEffect(() => {
    latest.current = close;
  });
  const [bindings] = useState<readonly KeyBinding[]>(() => [
    {
      key: 'Escape',
      callback() {
        latest.current('keyboard');
        return true;
      },
    },
    {
      key: 'f',
      osModifierKey: true,
      callback() {
        // The field is already there while the bar is open, so the shortcut only has to focus it.
        input.current?.focus();
        return true;
      },
    },
  ]);
  return bindings;
}
