import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { get, getp } from '#mesh/services.ts';
import { defaultTypeaheadConfig } from '#typeahead/typeahead-config.ts';
import {
  TextInputElement,
  type TextInputHandle,
} from '#ui/design/text-field/text-input-element.tsx';
import { launchRow } from './launch/launch-row.ts';
import * as styles from './launcher-page.css.ts';
import { getAutocompleteText } from './rows/row-text.ts';
import { narrowRows } from './search/narrow-rows.ts';
import { TypeaheadSearch } from './search/typeahead-search.ts';

const config = { isDualModeLauncher: true, tashenActionSurface: 'launcher' };

export function LauncherPage() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const inputRef = useRef<TextInputHandle>(null);
  const [search] = useState(
    () =>
      new TypeaheadSearch(
        {
          search: ({ text, mode, filters }) =>
            get('typeahead-search').search(text, mode, filters, config),
          narrow: (rows, query) =>
            narrowRows(rows, query, { ...defaultTypeaheadConfig, ...config }),
        },
        { text: '', mode: 'default', filters: [], isOpen: true },
      ),
  );
  useEffect(() => {
    search.start();
    return () => search.stop();
  }, [search]);
  const { text, rows } = useSyncExternalStore(search.subscribe, search.getState);
  const [activeIndex, setActiveIndex] = useState(0);
  useEffect(() => {
    const subscription = get('pelloc-window')
      .listenForFocus('pelloc-launcher')
      .subscribe((focus) => focus === 'focus' && inputRef.current?.focus());
    inputRef.current?.focus();
    return () => subscription.unsubscribe();
  }, []);

  const open = async () => {
    const found = await search.firstRows();
    const row = found?.[activeIndex];
    if (!row) return;
    await getp('pelloc-window').hide('pelloc-launcher', 'open_result');
    await launchRow(row, navigate);
  };
  const onKeyDown = (event: React.KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return;
    const action = {
      ArrowDown: () => setActiveIndex((index) => Math.min(index + 1, rows.length - 1)),
      ArrowUp: () => setActiveIndex((index) => Math.max(index - 1, 0)),
      Enter: () => void open(),
    }[event.key];
    if (!action) return;
    event.preventDefault();
    action();
  };
  return (
    <div className={styles.launcher}>
      <TextInputElement
        ref={inputRef}
        className={styles.query}
        role="combobox"
        aria-expanded
        aria-controls="rows"
        aria-label={t('open_launcher')}
        placeholder={t('omnibox_mode_find_anything')}
        value={text}
        onChange={(event) => {
          search.change({ text: event.target.value });
          setActiveIndex(0);
        }}
        onKeyDown={onKeyDown}
      />
      <div
        id="rows"
        role="listbox"
        aria-label={t('aria_search_results_list')}
        className={styles.rows}
      >
        {rows.map((row, index) => (
          <div
            key={row.uuid}
            role="option"
            tabIndex={-1}
            aria-selected={index === activeIndex}
            className={styles.row}
          >
            {getAutocompleteText(row) || ('query' in row.result ? row.result.query : row.type)}
          </div>
        ))}
      </div>
    </div>
  );
}
