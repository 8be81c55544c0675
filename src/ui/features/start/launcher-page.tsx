/*
 * Shows a search field over a short list of commands, filters the list by the typed words and runs
 * the chosen command by Enter or click. The query and activeIndex are the only state; the matching
 * commands and the active row are worked out from them on each render. Focus stays in the field,
 * so the active row is only pointed to through aria-activedescendant. Each time the launcher
 * window gains focus, both values are reset and the field is focused again.
 */
import { AppWindow, type LucideIcon, Power, RotateCw, Settings } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import {
  TextInputElement,
  type TextInputHandle,
} from '#ui/design/text-field/text-input-element.tsx';
import { KeyCombination } from '#ui/page/key-combination.tsx';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { exitApp } from '#ui/shell/exit/exit-clients.ts';
import * as styles from './start-page.css.ts';

interface Command {
  id: string;
  icon: LucideIcon;
  label: string;
  /**
   * An accelerator string such as 'Control+,', shown beside the label. It is only displayed here;
   * pressing it isn't handled by this component. Without a value nothing is drawn.
   */
  keys?: string | undefined;
  run: () => void;
}

/** Finds what the application can do, by name and by keyboard alone. */
export function LauncherPage() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { settings } = useSettings('persistentAppShortcut');
  const [query, setQuery] = useState('');
  const [activeIndex, setActiveIndex] = useState(0);
  const inputRef = useRef<TextInputHandle>(null);
  useFreshStart(() => {
    setQuery('');
    setActiveIndex(0);
    inputRef.current?.focus();
  });

  const commands: Command[] = [
    {
      id: 'open',
      icon: AppWindow,
      label: t('show_vesk'),
      keys: settings?.persistentAppShortcut,
      run: () => navigate('/', { state: { foregroundReason: 'focus' } }),
    },
    {
      id: 'settings',
      icon: Settings,
      label: t('open_settings'),
      keys: 'Control+,',
      run: () => navigate('/settings'),
    },
    { id: 'restart', icon: RotateCw, label: t('restart_vesk'), run: () => void exitApp('restart') },
    { id: 'quit', icon: Power, label: t('quit_vesk'), run: () => void exitApp('quit') },
  ];
  // Every word must occur somewhere in the label, in any order and regardless of case. An empty
  // query splits into one empty word, which each label contains, so all commands are listed.
  const words = query.toLocaleLowerCase().split(/\s+/);
  const found = commands.filter(({ label }) =>
    words.every((word) => label.toLocaleLowerCase().includes(word)),
  );
  // The index is held within the list, so a shorter list still has an active row. With index 3 and
  // two matches the last one, at 1, is active. With no match the index becomes -1 and active is
  // undefined.
  const active = found[Math.min(activeIndex, found.length - 1)];

  // Steps around the ends of the list. Adding the length keeps the remainder from being negative:
  // with four rows, up from 0 gives (0 - 1 + 4) % 4 = 3, and down from 3 gives (3 + 1 + 4) % 4 =
  // 0. The list must not be empty, since a remainder by zero is NaN; onKeyDown sees to that.
  const move = (step: number) =>
    setActiveIndex(
      (index) => (Math.min(index, found.length - 1) + step + found.length) % found.length,
    );
  const onKeyDown = (event: React.KeyboardEvent) => {
    // The keys of an input method choose characters, not rows.
    if (event.nativeEvent.isComposing || found.length === 0) return;
    const action = {
      ArrowDown: () => move(1),
      ArrowUp: () => move(-1),
      Enter: () => active?.run(),
    }[event.key];
    if (!action) return;
    // Otherwise the arrows would also move the caret within the text. Keys without an action
    // returned before this and keep their usual effect in the field.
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
        aria-controls="commands"
        aria-activedescendant={active && `command-${active.id}`}
        aria-label={t('open_launcher')}
        placeholder={t('open_launcher')}
        value={query}
        onChange={(event) => {
          setQuery(event.target.value);
          // The rows change with the text, so the best place to begin is the first match again.
          setActiveIndex(0);
        }}
        onKeyDown={onKeyDown}
      />
      <div id="commands" role="listbox" aria-label={t('open_launcher')} className={styles.commands}>
        {found.map((command) => (
          // biome-ignore lint/a11y/useKeyWithClickEvents: the keys work in the field above.
          // biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the field.
          <div
            key={command.id}
            id={`command-${command.id}`}
            role="option"
            aria-selected={command === active}
            className={styles.command}
            onClick={command.run}
          >
            <command.icon size={18} strokeWidth={1.7} aria-hidden="true" />
            <span>{command.label}</span>
            {command.keys && (
              <span className={styles.keys}>
                <KeyCombination accelerator={command.keys} />
              </span>
            )}
          </div>
        ))}
        {found.length === 0 && <p className={styles.nothing}>{t('no_search_results_title')}</p>}
      </div>
    </div>
  );
}

/** Each time that the window comes up it begins anew. */
function useFreshStart(begin: () => void): void {
  // The effect below subscribes once, while begin is a new function on each render. The ref lets
  // the subscription call the latest one without subscribing anew.
  const beginRef = useRef(begin);
  beginRef.current = begin;
  useEffect(() => {
    beginRef.current();
    const subscription = followStream(() =>
      get('pelloc-window').listenForFocus('pelloc-launcher'),
    ).subscribe((focus) => {
      if (focus === 'focus') beginRef.current();
    });
    return () => subscription.unsubscribe();
  }, []);
}
