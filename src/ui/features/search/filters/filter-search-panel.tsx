/*
 * Combines a text field with a list of rows that stays open beneath it, as the common frame of
 * filter panels. The caller owns the query, the rows and what a selection does; the panel passes
 * typed text up through onQueryChange and chosen values through onSelection. It takes the focus
 * when it appears and calls onClose on Escape or Tab, but doesn't close after a selection, which
 * is left to the caller.
 */
import { type KeyboardEvent, type ReactNode, useEffect, useRef } from 'react';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import type { TextInputHandle } from '#ui/design/text-field/text-input-element.tsx';
import { Typeahead } from '#ui/design/typeahead/typeahead.ts';
import * as styles from './filters.css.ts';

export interface FilterSearchPanelProps<Value> {
  query: string;
  onQueryChange: (query: string) => void;
  /** What screen readers call the field. */
  label: string;
  placeholder: string;
  loading: boolean;
  /** Stands in place of the rows when nothing was found. */
  emptyText: string | undefined;
  /** The first row is what is typed, which Enter chooses. */
  offersTyped?: boolean;
  onSelection: (value: Value) => void;
  onClose: () => void;
  /** The rows: `Typeahead.Results`. */
  children: ReactNode;
}

/** A field and what was found for it, always open. Escape and Tab lead back to the filters. */
export function FilterSearchPanel<Value>({
  query,
  onQueryChange,
  label,
  placeholder,
  loading,
  emptyText,
  offersTyped = false,
  onSelection,
  onClose,
  children,
}: FilterSearchPanelProps<Value>) {
  const inputRef = useRef<TextInputHandle>(null);
  // Runs once after mounting, when the ref below has been set, so that one can type at once.
  useEffect(() => inputRef.current?.focus(), []);

  // Handles keys in the capture phase, before the field and the typeahead inside get them; once
  // stopped here, Escape and Tab don't reach their handlers.
  function leave(event: KeyboardEvent) {
    // While an input method is composing, these keys belong to it: Escape may drop a half-written
    // word and must not close the panel.
    if (event.nativeEvent.isComposing) return;
    if (event.key !== 'Escape' && event.key !== 'Tab') return;
    // Keeps Tab from moving the focus onward, as the panel is being left for the filters.
    event.preventDefault();
    // Neither the page nor a menu around the panel is meant.
    event.stopPropagation();
    onClose();
  }

  return (
    <div className={styles.panel} onKeyDownCapture={leave}>
      <Typeahead.Wrapper<Value>
        omitOverlay
        closeOnSelection={false}
        shouldHighlightFirstRow={offersTyped}
        onSelection={onSelection}
      >
        {({ getTriggerProps, getContentProps }) => {
          // The ref is taken out of the props because two parties need the element: the typeahead,
          // and the panel for its focus. Spreading it with the rest would let one replace the
          // other.
          const { ref, ...triggerProps } = getTriggerProps({
            value: query,
            onChange: (event) => onQueryChange(event.currentTarget.value),
          });
          // The typeahead's state for an empty query is used for "nothing found": it is switched
          // on by the presence of emptyText, which then stands in the prompt.
          return (
            <>
              <TextInput.Container isTransparent>
                <TextInput.Accessory position="start">
                  <UIIcon src={Search} size="small" />
                </TextInput.Accessory>
                <TextInput.Input
                  {...triggerProps}
                  ref={(input) => {
                    inputRef.current = input;
                    ref(input);
                  }}
                  aria-label={label}
                  placeholder={placeholder}
                />
              </TextInput.Container>
              <Typeahead.Container
                {...getContentProps({ 'aria-label': label })}
                open
                loading={loading}
                isEmptyQuery={emptyText !== undefined}
                emptyPrompt={
                  <Typeahead.Prompt role="status">
                    <Text color="subtle">{emptyText}</Text>
                  </Typeahead.Prompt>
                }
              >
                {children}
              </Typeahead.Container>
            </>
          );
        }}
      </Typeahead.Wrapper>
    </div>
  );
}
