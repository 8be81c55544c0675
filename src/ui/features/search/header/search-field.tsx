/*
 * Holds the text being typed apart from the query that is searched for. Typing changes only the
 * local text, and submitting the form hands it to onSearch. When another query arrives from
 * outside, it replaces the text.
 */
import { useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close, Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import {
  TextInputElement,
  type TextInputHandle,
} from '#ui/design/text-field/text-input-element.tsx';
import * as styles from './header.css.ts';

export interface SearchFieldProps {
  query: string;
  onSearch: (query: string) => void;
}

/** The query, which can be changed. */
export function SearchField({ query, onSearch }: SearchFieldProps) {
  const { t } = useTranslation();
  const inputRef = useRef<TextInputHandle>(null);
  const [text, setText] = useState(query);
  // Remembers which query the text was last taken from. Comparing the text itself with the query
  // would undo every letter typed.
  const [shownQuery, setShownQuery] = useState(query);
  if (shownQuery !== query) {
    // Somebody went to another search, or back.
    setShownQuery(query);
    setText(query);
  }
  return (
    <search>
      <form
        className={styles.field}
        onSubmit={(event) => {
          event.preventDefault();
          // Blanks alone start no search, but the text is passed on untrimmed: " plan " keeps its
          // blanks.
          if (text.trim()) onSearch(text);
        }}
      >
        <UIIcon src={Search} width={18} height={18} />
        <TextInputElement
          ref={inputRef}
          aria-label={t('search')}
          spellCheck={false}
          autoComplete="off"
          className={styles.input}
          value={text}
          onChange={(event) => setText(event.currentTarget.value)}
        />
        {text && (
          <IconButton
            variant="borderless"
            size="small"
            aria-label={t('clear_search')}
            onClick={() => {
              // Empties the field without searching, so the results stay.
              setText('');
              // The button disappears together with the text, and the focus would be lost with it.
              inputRef.current?.focus();
            }}
          >
            <UIIcon src={Close} size="small" />
          </IconButton>
        )}
      </form>
    </search>
  );
}
