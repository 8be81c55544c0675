import { type ClipboardEvent, type ReactNode, useLayoutEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { ChevronLeft, Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { takeEarlyTyping } from '#ui/page/early-typing.ts';
import type { InputPerformance } from '../analytics/use-typeahead-analytics.ts';
import { rowId } from '../list/result-listbox.tsx';
import { isScopedMode } from '../modes/modes.ts';
import type { Omnibox } from '../use-omnibox.ts';
import * as styles from './omnibox-field.css.ts';
import { OmniboxInputElement } from './omnibox-input.tsx';

export interface OmniboxFieldProps {
  omnibox: Omnibox;
  /** Stands in the field while there is no text. */
  placeholder: ReactNode;
  /** The text may have several lines: Shift and Enter begin a new one. */
  isMultiLine?: boolean;
  className?: string | undefined;
  /** Said after the text in place of what Enter does. */
  hint?: string | undefined;
}

/** Where the user types. After the text it shows how the chosen row goes on, and what Enter does. */
export function OmniboxField({
  omnibox,
  placeholder,
  isMultiLine = false,
  className,
  hint,
}: OmniboxFieldProps) {
  const { t } = useTranslation();
  const { typeahead, inputRef, listId, selected, inline, newWords } = omnibox;
  const { text, isOpen } = typeahead;
  const { completion, cover } = inline;
  const callToAction = hint ?? inline.callToAction;
  const shown = text + completion;
  // Before anybody sees it: what is marked goes when they type on.
  useLayoutEffect(() => {
    if (completion) inputRef.current?.setSelectionRange(text.length, shown.length);
  }, [inputRef, completion, text, shown]);
  const below = styles.below({ isMultiLine });
  const onLine = isMultiLine ? undefined : styles.onlyLine;

  return (
    <div className={joinClasses(styles.field, className)}>
      <span className={styles.sign({ isMultiLine })}>
        <FieldSign omnibox={omnibox} />
      </span>
      <span className={styles.typed}>
        <OmniboxInputElement
          inputRef={inputRef}
          isMultiLine={isMultiLine}
          isCovered={cover !== ''}
          // What has several lines is a text by itself, and a text neither opens nor closes.
          {...(isMultiLine
            ? { 'aria-haspopup': 'listbox' as const }
            : { role: 'combobox', 'aria-expanded': isOpen })}
          aria-label={t('search')}
          aria-autocomplete="both"
          aria-controls={listId}
          aria-activedescendant={selected && rowId(listId, selected)}
          autoComplete="off"
          spellCheck={false}
          value={shown}
          // The letter that completes a completion changes nothing that React would call a change.
          onInput={({ currentTarget, nativeEvent }) => {
            const { isComposing = false } = nativeEvent as InputEvent;
            omnibox.changeText(currentTarget.value, isComposing);
            measureInput(nativeEvent, typeahead.analytics.logTypeaheadInputPerformance);
          }}
          onChange={ignore}
          onFocus={() => {
            const early = takeEarlyTyping();
            if (early) omnibox.changeText(text + early);
          }}
          onPaste={isMultiLine ? undefined : joinPastedLines}
          onKeyDown={omnibox.handleKeys}
          onMouseDown={() => {
            // Whoever clicks on a text wants to change that text.
            if (cover) omnibox.changeText(cover);
          }}
          onClick={omnibox.openTypeahead}
        />
        {!text && <span className={below}>{placeholder}</span>}
        {newWords && (
          <span className={below} aria-hidden="true">
            <span style={{ marginLeft: -newWords.scrolled.x, marginTop: -newWords.scrolled.y }}>
              <span className={styles.spacer}>{text.slice(0, newWords.start)}</span>
              <span className={styles.newWords}>{text.slice(newWords.start, newWords.end)}</span>
            </span>
          </span>
        )}
        {text && callToAction && text.length <= longestHintedText && (
          <span className={below} aria-hidden="true">
            <span className={joinClasses(cover ? styles.cover : styles.spacer, onLine)}>
              {cover || shown}
            </span>
            <span className={joinClasses(styles.callToAction, onLine)}>{callToAction}</span>
          </span>
        )}
      </span>
    </div>
  );
}

/** Characters. Longer texts fill a field of several lines, and scroll in it. */
const longestHintedText = 300;

/** Says that the field searches, or leads back from a mode to searching. */
function FieldSign({ omnibox: { typeahead, chooseMode } }: Pick<OmniboxFieldProps, 'omnibox'>) {
  const { t } = useTranslation();
  if (!isScopedMode(typeahead.mode)) {
    return <UIIcon src={Search} width={20} height={20} className={styles.glyph} />;
  }
  return (
    <IconButton
      variant="borderless"
      size="small"
      aria-label={t('back')}
      className={styles.back}
      onClick={() => chooseMode(undefined)}
    >
      <UIIcon src={ChevronLeft} width={18} height={18} />
    </IconButton>
  );
}

function ignore(): void {}

/** The field has one line, and by itself would join the last word of each with the first of the next. */
function joinPastedLines(event: ClipboardEvent): void {
  const text = event.clipboardData.getData('text/plain');
  if (!/[\r\n]/.test(text)) return;
  event.preventDefault();
  // The only way that can be undone by the user.
  document.execCommand('insertText', false, text.trim().replace(/\s*[\r\n]+\s*/g, ' '));
}

/** Until the key was heard, and from there to the frame that shows what it did. */
function measureInput(event: Event, report: (times: InputPerformance) => void): void {
  const heardAt = performance.now();
  requestAnimationFrame(() =>
    report({
      inputLagMs: heardAt - event.timeStamp,
      inputRenderMs: performance.now() - heardAt,
    }),
  );
}
