/*
 * Shows a search field above a list of signs and hands the chosen one to its caller. The query, or
 * without one the recent choices and all groups, is laid out in rows with fixed offsets, of which
 * only those near the visible part are drawn. Focus stays in the field: the active choice is a
 * number counted through all rows, which the arrow keys, Enter and the ARIA attributes share.
 * Scrolling is copied into state, so that other rows are drawn as the list moves.
 */
import { useAtom } from 'jotai';
import { atomWithStorage } from 'jotai/utils';
import { type KeyboardEvent, useId, useMemo, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { stackIconGlyphs } from '#ui/features/stacks/entry.ts';
import { choicesFor, type EmojiChoice, emojiGroups, findEmoji } from './emoji-choices.ts';
import { noSign } from './emoji-picker.ts';
import { type EmojiStep, layOutEmoji, stepInEmoji } from './emoji-rows.ts';
import * as styles from './stack-emoji-picker.css.ts';

export interface StackEmojiPickerProps {
  /** The sign that the stack has now. */
  value: string | undefined;
  /**
   * Called also when the sign picked is the one already set.
   */
  onChoose: (value: string) => void;
  /** Leaves out the icons that only stacks can have, but for `noSign`. */
  hasOnlyEmoji?: boolean;
}

/** Two rows. */
const mostRecent = 16;

/** What was chosen on this device, the last first. */
const recentAtom = atomWithStorage<readonly string[]>('recentStackEmoji', [], undefined, {
  getOnInit: true,
});

/** Pixels that are drawn beyond the edges. */
const reserve = 144;

const steps: Readonly<Record<string, EmojiStep>> = {
  ArrowUp: 'up',
  ArrowDown: 'down',
  ArrowLeft: 'left',
  ArrowRight: 'right',
};

/** All emoji, found by their English names and tags, and the icons that stacks have besides. */
export function StackEmojiPicker({ value, onChoose, hasOnlyEmoji = false }: StackEmojiPickerProps) {
  const { t } = useTranslation();
  const listId = useId();
  const listRef = useRef<HTMLDivElement>(null);
  const [recent, setRecent] = useAtom(recentAtom);
  const [query, setQuery] = useState('');
  const [top, setTop] = useState(0);
  // The place among all choices that Enter would take, or -1 for none.
  const [active, setActive] = useState(-1);
  /** The arrows go through the choices. While the user writes, left and right move the caret. */
  const [isInChoices, setIsInChoices] = useState(false);

  const rows = useMemo(() => {
    // Recent choices pass through this too, since they are stored together whether or not icons
    // were offered.
    const offered = (choices: readonly EmojiChoice[]) =>
      hasOnlyEmoji
        ? choices.filter(({ value: sign }) => sign === noSign || !stackIconGlyphs.has(sign))
        : choices;
    if (query.trim()) {
      return layOutEmoji([{ choices: offered(findEmoji(query, ({ labelKey }) => t(labelKey))) }]);
    }
    // A recent choice stands again in its own group, so one value can have two places. This is why
    // the active choice is kept as a place and not as a value.
    return layOutEmoji([
      { heading: t('emoji_group_recent'), choices: offered(choicesFor(recent)) },
      ...emojiGroups.map(({ labelKey, choices }) => ({
        // What is left of the icons is the maker's own.
        heading: hasOnlyEmoji && labelKey === 'emoji_group_icons' ? 'Havlund' : t(labelKey),
        choices: offered(choices),
      })),
    ]);
  }, [query, recent, hasOnlyEmoji, t]);
  // The last row closes the list, so it gives the totals: a heading and one full row make 28 + 36
  // = 64 pixels and 8 choices.
  const last = rows.at(-1);
  const height = last ? last.top + last.height : 0;
  const count = last ? last.start + last.choices.length : 0;
  // On the first render there is no element to measure yet, so the height from the styles is used.
  const bottom = top + (listRef.current?.clientHeight ?? 304);
  // Scrolled to 1000 in a list of 304 pixels, this keeps rows that end below 856 and begin above
  // 1448.
  const shown = rows.filter(
    (row) => row.top + row.height > top - reserve && row.top < bottom + reserve,
  );

  function choose({ value: chosen }: EmojiChoice) {
    // The earlier entry is taken out before the list is cut, so a sign chosen again moves to the
    // front and pushes nothing out.
    setRecent((before) =>
      [chosen, ...before.filter((other) => other !== chosen)].slice(0, mostRecent),
    );
    onChoose(chosen);
  }

  function moveTo(next: number) {
    setActive(next);
    // A heading has no choices and the same start as the row after it, so this finds the row that
    // holds the choice, not the heading.
    const row = rows.find(({ start, choices }) => next < start + choices.length);
    const list = listRef.current;
    if (!row || !list) return;
    // A row beyond the lower edge is brought just into view: one at 388 with height 36 in a list
    // of 304 needs 388 + 36 - 304 = 120. A list scrolled further than that stays where it is.
    const isAbove = row.top < list.scrollTop;
    // The first choice comes with its heading.
    if (next < 1) list.scrollTop = 0;
    else if (isAbove) list.scrollTop = row.top;
    else list.scrollTop = Math.max(list.scrollTop, row.top + row.height - list.clientHeight);
  }

  function handleKey(event: KeyboardEvent) {
    // While a word is being composed, Enter and the arrows belong to the input method and must not
    // choose or move.
    if (event.nativeEvent.isComposing) return;
    const step = steps[event.key];
    // Left and right go to the caret until up or down has led into the choices.
    if (step && (isInChoices || step === 'up' || step === 'down')) {
      event.preventDefault();
      setIsInChoices(true);
      moveTo(stepInEmoji(rows, active, step));
    } else if (event.key === 'Enter') {
      event.preventDefault();
      const row = rows.find(({ start, choices }) => active < start + choices.length);
      // With nothing active, or no row for the place, Enter chooses nothing.
      const choice = active >= 0 && row?.choices[active - row.start];
      if (choice) choose(choice);
    }
  }

  const idOf = (place: number) => `${listId}-${place}`;
  return (
    <div>
      <TextInput.Container>
        <TextInput.Accessory position="start">
          <UIIcon src={Search} size="small" />
        </TextInput.Accessory>
        <TextInput.Input
          autoFocus
          role="combobox"
          aria-expanded
          aria-controls={listId}
          aria-activedescendant={active < 0 ? undefined : idOf(active)}
          aria-label={t('search_emoji')}
          placeholder={t('search_emoji')}
          value={query}
          onChange={({ currentTarget }) => {
            setQuery(currentTarget.value);
            // Typing gives left and right back to the caret.
            setIsInChoices(false);
            // Enter takes what is best.
            setActive(currentTarget.value.trim() ? 0 : -1);
            // The best results are at the top, where the list may not be after earlier scrolling.
            if (listRef.current) listRef.current.scrollTop = 0;
          }}
          onKeyDown={handleKey}
        />
      </TextInput.Container>
      <div
        ref={listRef}
        className={styles.choices}
        onScroll={({ currentTarget }) => setTop(currentTarget.scrollTop)}
      >
        <div id={listId} role="listbox" aria-label={t('aria_emoji_button')} style={{ height }}>
          {shown.map((row) => (
            <div
              key={row.key}
              role="presentation"
              className={styles.row}
              style={{ top: row.top, height: row.height }}
            >
              {row.heading && (
                <span role="presentation" className={styles.heading}>
                  {row.heading}
                </span>
              )}
              {row.choices.map((choice, column) => (
                <StylelessButton
                  key={choice.value}
                  id={idOf(row.start + column)}
                  role="option"
                  tabIndex={-1}
                  className={styles.choice}
                  aria-label={choice.name}
                  title={choice.name}
                  aria-selected={row.start + column === active}
                  aria-posinset={row.start + column + 1}
                  aria-setsize={count}
                  data-is-chosen={choice.value === value || undefined}
                  onClick={() => choose(choice)}
                >
                  <Sign value={choice.value} />
                </StylelessButton>
              ))}
            </div>
          ))}
        </div>
        {count === 0 && <div className={styles.empty}>{t('no_results')}</div>}
      </div>
    </div>
  );
}

/**
 * A value without a glyph is drawn as text, which is how an emoji shows itself.
 */
function Sign({ value }: { value: string }) {
  const glyph = stackIconGlyphs.get(value);
  return glyph ? <UIIcon src={glyph} width={20} height={20} /> : value;
}
