/*
 * Shows the search field with its counter and buttons, and turns typing, keys and clicks into
 * calls on the find object that it's given. The typed term lives here, while hits and the current
 * one come back through the result. A term is searched after a pause in typing, or at once on
 * Enter. Functions that outlive a render, in the timer and the key bindings, are reached through
 * refs that are renewed after each render.
 */
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ChevronDown, Close, Search } from '#ui/design/icons/component-glyphs.ts';
import { ChevronUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import type { TextInputHandle } from '#ui/design/text-field/text-input-element.tsx';
import type { KeyBinding } from '../../keys/key-binding.ts';
import { KeyboardBindings } from '../../keys/keybinding-registry.tsx';
import * as styles from './find-bar.css.ts';
import type { FindInDocument } from './use-find-in-document.ts';

/** Milliseconds after the last letter. */
const searchDelay = 200;

/** Where the user writes what is searched for, and goes from hit to hit. */
export function FindBar({ find }: { find: FindInDocument }) {
  const intl = useIntl();
  const input = useRef<TextInputHandle>(null);
  const [term, setTerm] = useState('');
  const { result, close, next, previous, search } = find;
  // The term that was last handed to the search. While it differs from the field, the hits on show
  // belong to an older word.
  const searched = useRef('');
  const searchNow = () => {
    searched.current = term;
    search(term);
  };
  // The timer's effect depends on the term alone, so it calls through this ref and gets the
  // function of the latest render, not the one from when it was set.
  const latestSearch = useRef(searchNow);
  useEffect(() => {
    latestSearch.current = searchNow;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each letter begins the time anew
  useEffect(() => {
    // Letters typed at 0 and 150 milliseconds lead to one search, at 350, because the second
    // clears the timer of the first.
    const timer = setTimeout(() => latestSearch.current(), searchDelay);
    return () => clearTimeout(timer);
  }, [term]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each time it's opened
  useEffect(() => input.current?.focus(), [find.openings]);

  const count = result?.hits.length ?? 0;
  // No result means that nothing was searched yet, which is no error; only a search without hits
  // marks the field.
  const isInvalid = result !== undefined && count === 0;
  const label = intl.formatMessage({
    id: 'uDh1dX',
    defaultMessage: 'Search in this document',
  });
  // Keys that are handled here go no further, while others leave early and bubble on. Enter that
  // confirms composed input, as in Japanese, isn't a wish for the next hit.
  const handleKey = (event: KeyboardEvent) => {
    const isFind = event.key.toLowerCase() === 'f' && (event.ctrlKey || event.metaKey);
    // Keeps the browser from opening its own search; the user is in the field already.
    if (isFind) event.preventDefault();
    else if (event.key === 'Escape') close('keyboard');
    else if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
    // Who is quicker than the search doesn't mean the hits of the last word.
    else if (searched.current !== term) searchNow();
    else if (event.shiftKey) previous('keyboard');
    else next('keyboard');
    event.stopPropagation();
  };
  return (
    <search className={styles.bar}>
      <KeyboardBindings name="find_in_doc" keyboardBindings={useBindings(find, input)} />
      <TextInput.Container isTransparent size="large" className={styles.field}>
        <TextInput.Accessory>
          <UIIcon src={Search} />
        </TextInput.Accessory>
        <TextInput.Input
          ref={input}
          value={term}
          placeholder={label}
          aria-label={label}
          aria-invalid={isInvalid}
          onChange={(event) => setTerm(event.currentTarget.value)}
          onKeyDown={handleKey}
        />
      </TextInput.Container>
      <span role="status" className={styles.status}>
        {result &&
          intl.formatMessage(
            { id: 'hK6Sbz', defaultMessage: '{currentResult} of {totalResults}' },
            { currentResult: count > 0 ? result.current + 1 : 0, totalResults: count },
          )}
      </span>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={intl.formatMessage({ id: 'zqVjrn', defaultMessage: 'Find previous' })}
        disabled={count <= 1}
        onClick={() => previous('click')}
      >
        <UIIcon src={ChevronUp} />
      </IconButton>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={intl.formatMessage({ id: 'W4xtVb', defaultMessage: 'Find next' })}
        disabled={count <= 1}
        onClick={() => next('click')}
      >
        <UIIcon src={ChevronDown} />
      </IconButton>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={intl.formatMessage({ id: 'OQXRhL', defaultMessage: 'Close search' })}
        onClick={() => close('click')}
      >
        <UIIcon src={Close} />
      </IconButton>
    </search>
  );
}

function useBindings(
  { close }: FindInDocument,
  input: React.RefObject<TextInputHandle | null>,
): readonly KeyBinding[] {
  // The bindings are created once and stay the same array, so they would hold on to the first
  // close function without this ref.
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
      // Brings the user back to the field when the keyboard is elsewhere while the bar is open.
      callback() {
        input.current?.focus();
        return true;
      },
    },
  ]);
  return bindings;
}
