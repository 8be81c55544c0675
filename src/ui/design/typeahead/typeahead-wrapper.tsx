import {
  type FocusEvent,
  type HTMLAttributes,
  type InputHTMLAttributes,
  type KeyboardEvent,
  type ReactNode,
  type Ref,
  type RefObject,
  useCallback,
  useEffect,
  useImperativeHandle,
  useMemo,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useGeneratedId } from '../element/use-generated-id.ts';
import { type CloseOptions, noRow, type OpenMenu } from '../menu/menu-state.ts';
import { registeredRow } from '../menu/row-elements.ts';
import { type MenuSelectionEvent, type ToggleOptions, useMenu } from '../menu/use-menu.ts';
import { anchorElement, type ElementHandle } from '../overlay/anchor.ts';
import { ClickOutside } from '../overlay/click-outside.tsx';
import * as styles from './typeahead.css.ts';
import {
  type InlineTypeahead,
  TypeaheadContext,
  type TypeaheadContextValue,
} from './typeahead-context.ts';
import { usePointerPresses } from './use-pointer-presses.ts';

type InputProps = InputHTMLAttributes<HTMLInputElement>;

/** What the children of a typeahead are drawn with. */
export interface TypeaheadHandles {
  /** For the input: takes its own properties and adds those of the typeahead. */
  getTriggerProps: (
    props?: InputProps,
  ) => InputProps & { ref: (input: HTMLElement | ElementHandle | null) => void };
  /** For `Typeahead.Container`. */
  getContentProps: (props?: HTMLAttributes<HTMLElement>) => HTMLAttributes<HTMLElement> & {
    open: boolean;
    triggerRef: RefObject<HTMLElement | null>;
  };
  openMenu: (options?: Partial<OpenMenu>) => void;
  closeMenu: (options?: CloseOptions) => void;
  toggleMenu: (options?: ToggleOptions) => void;
  triggerRef: RefObject<HTMLElement | null>;
}

export interface TypeaheadHandle {
  focusTrigger: () => void;
  openResults: (options?: Partial<OpenMenu>) => void;
  closeResults: (options?: CloseOptions) => void;
}

export interface TypeaheadWrapperProps<Value = unknown>
  extends Omit<HTMLAttributes<HTMLDivElement>, 'children' | 'onToggle'> {
  /** Draws the input and the container. */
  children: (typeahead: TypeaheadHandles) => ReactNode;
  onSelection?(value: Value, event: MenuSelectionEvent): void;
  /** The results opened or closed. */
  onToggle?: ((event: { isOpen: boolean }) => void) | undefined;
  closeOnSelection?: boolean;
  openMenuOnFocus?: boolean;
  /** Marks the first row, which Enter picks in the input. */
  shouldHighlightFirstRow?: boolean;
  /** Draws the results in a layer at the end of the document. */
  isPortaled?: boolean;
  /** True for 200 pixels, or a number of them. Without it the window is the limit. */
  hasMaxHeight?: boolean | number;
  /** Id of the list of results. */
  containerId?: string;
  /** Draws the results where they stand instead of floating them. */
  omitOverlay?: boolean;
  inlineProps?: InlineTypeahead;
  wrapperRef?: Ref<TypeaheadHandle>;
}

const interactiveRows = [
  '.tvm-Typeahead-row--interactive[role="option"]',
  '.tvm-Typeahead-row--interactive[role="menuitemcheckbox"]',
  '.tvm-Typeahead-results--show-more',
];

/** The root of a text input with results. */
export function TypeaheadWrapper<Value = unknown>({
  children,
  onSelection,
  onToggle,
  onBlur,
  onKeyDown,
  onKeyUp,
  closeOnSelection = true,
  openMenuOnFocus = true,
  shouldHighlightFirstRow = false,
  isPortaled = true,
  hasMaxHeight = false,
  containerId,
  omitOverlay = false,
  inlineProps,
  wrapperRef,
  className,
  ...others
}: TypeaheadWrapperProps<Value>) {
  const rootRef = useRef<HTMLDivElement>(null);
  const triggerRef = useRef<HTMLElement>(null);
  const contentRef = useRef<HTMLElement>(null);
  const listId = useGeneratedId('tvm-Typeahead', containerId);
  const [isVisible, setIsVisible] = useState(false);
  const wasOpen = useRef(false);

  // Rows have the values that their owner gave them.
  const owner: { onSelection?(value: unknown, event: MenuSelectionEvent): void } = {
    ...(onSelection && { onSelection }),
  };
  const menu = useMenu({
    triggerRef,
    contentRef,
    onSelection(value, event) {
      owner.onSelection?.(value, event);
      // While the row is still there: the input tells by it that nobody came to write.
      if (closeOnSelection) focusTrigger();
    },
    onToggle({ isOpen }) {
      // Each letter opens the results anew.
      if (isOpen !== wasOpen.current) onToggle?.({ isOpen });
      wasOpen.current = isOpen;
    },
    closeOnSelection,
    shouldFocusDisabledRows: true,
    allowLetterNavigation: false,
    allowSpaceBarToOpenMenu: false,
    allowArrowKeysToOpenMenu: !inlineProps?.customOpenKey,
    focusMenuRowTriggerKey: 'ArrowDown',
    focusNextItemImmediately: false,
    interactiveRowSelectors: interactiveRows,
    shouldHighlightFirstRow,
  });
  const { menuRows, openMenu, closeMenu, setSelected, setFocused, setSyntheticFocus } = menu;
  const { focusTrigger, value } = menu;
  const isOpen = menu.isOpen !== false;
  const presses = usePointerPresses(isOpen);

  // Whoever went down before the results came begins at the first one all the same.
  const { setSelectedIndex, setFocusIndex } = menuRows;
  const isEmpty = menuRows.items.size === 0;
  const hasPosition = menuRows.selectedIndex !== noRow || menuRows.focusIndex !== noRow;
  useEffect(() => {
    if (!isEmpty || !hasPosition) return;
    setSelectedIndex(noRow);
    setFocusIndex(noRow);
  }, [isEmpty, hasPosition, setSelectedIndex, setFocusIndex]);

  const firstRow = [...menuRows.items.values()].find(({ disabled }) => !disabled);
  const isHighlighting = shouldHighlightFirstRow && menuRows.focusIndex === noRow;
  const highlightedIndex = isHighlighting ? firstRow?.index : undefined;

  const context = useMemo<TypeaheadContextValue>(
    () => ({
      value,
      setSelected,
      setFocused,
      setSyntheticFocus,
      closeMenu,
      focusTrigger,
      menuRows,
      contentRef,
      isPortaled,
      inlineProps,
      containerId: listId,
      hasMaxHeight,
      highlightedIndex,
      shouldOmitWrapperOverlay: omitOverlay,
      setIsTypeaheadDropdownVisible: setIsVisible,
    }),
    [
      value,
      setSelected,
      setFocused,
      setSyntheticFocus,
      closeMenu,
      focusTrigger,
      menuRows,
      isPortaled,
      inlineProps,
      listId,
      hasMaxHeight,
      highlightedIndex,
      omitOverlay,
    ],
  );

  useImperativeHandle(
    wrapperRef,
    () => ({ focusTrigger, openResults: openMenu, closeResults: closeMenu }),
    [focusTrigger, openMenu, closeMenu],
  );

  const isInside = (target: EventTarget | null) =>
    target instanceof Node &&
    (rootRef.current?.contains(target) || contentRef.current?.contains(target));

  function closeOnBlur(event: FocusEvent<HTMLDivElement>) {
    const hasFocusedRow = value !== undefined && value !== '';
    // A press outside closes the results by its click.
    const isClosedByClick = isVisible && presses.isLastAction();
    if (
      isOpen &&
      !hasFocusedRow &&
      !menu.isFocusing &&
      !isInside(event.relatedTarget) &&
      !isClosedByClick
    ) {
      closeMenu({ autoFocus: false });
    }
    onBlur?.(event);
  }

  const engine = menu.getRootProps({});

  function handleRootKeyDown(event: KeyboardEvent<HTMLDivElement>) {
    if (!event.nativeEvent.isComposing) {
      // Rows that came meanwhile have moved the focused one.
      const row = registeredRow(menuRows, event.target);
      if (row) setSelectedIndex([...menuRows.items.keys()].indexOf(row));
      engine.onKeyDown(event);
    }
    onKeyDown?.(event);
  }

  const attachTrigger = useCallback((input: HTMLElement | ElementHandle | null) => {
    const element = anchorElement({ current: input });
    triggerRef.current = element instanceof HTMLElement ? element : null;
  }, []);

  function handleCustomKeys(event: KeyboardEvent<HTMLInputElement>) {
    const { customOpenKey, customCloseKey, onCustomOpenKeyTrigger } = inlineProps ?? {};
    if (!isOpen && customOpenKey && keysOf(customOpenKey).includes(event.key)) {
      openMenu({ autoFocus: false });
      onCustomOpenKeyTrigger?.(event);
    } else if (isOpen && event.key === customCloseKey?.key) {
      closeMenu({ autoFocus: false });
    }
  }

  function getTriggerProps(props: InputProps = {}) {
    const trigger = menu.getTriggerProps();
    return {
      // The browser's own suggestions would cover ours.
      autoComplete: 'off',
      ...props,
      ref: attachTrigger,
      role: 'combobox',
      'aria-haspopup': 'listbox',
      'aria-autocomplete': 'list',
      'aria-controls': listId,
      'aria-expanded': isOpen,
      onKeyDown(event) {
        // These keys choose among the spellings of a word that is being written.
        if (!event.nativeEvent.isComposing) {
          trigger.onKeyDown(event);
          handleCustomKeys(event);
          // Picks the first row, and must not send the form as well.
          if (event.key === 'Enter' && isOpen && shouldHighlightFirstRow && firstRow) {
            event.preventDefault();
          }
        }
        props.onKeyDown?.(event);
      },
      onChange(event) {
        if (!inlineProps) openMenu({ autoFocus: false });
        props.onChange?.(event);
      },
      onFocus(event) {
        // A row that gives the focus back has decided whether the results stay open.
        const isReturning = contentRef.current?.contains(event.relatedTarget) ?? false;
        if (openMenuOnFocus && !isReturning) openMenu({ autoFocus: false });
        setFocused(undefined);
        setFocusIndex(noRow);
        props.onFocus?.(event);
      },
      onMouseDown(event) {
        props.onMouseDown?.(event);
        presses.startOnInput();
      },
    } satisfies ReturnType<TypeaheadHandles['getTriggerProps']>;
  }

  const parts = children({
    getTriggerProps,
    getContentProps: (props) => ({ role: 'listbox', ...props, open: isOpen, triggerRef }),
    openMenu,
    closeMenu,
    toggleMenu: menu.toggleMenu,
    triggerRef,
  });

  return (
    <TypeaheadContext value={context}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of input and rows */}
      <div
        {...others}
        ref={rootRef}
        onBlur={closeOnBlur}
        onKeyDown={handleRootKeyDown}
        onKeyUp={(event) => {
          engine.onKeyUp(event);
          onKeyUp?.(event);
        }}
        className={joinClasses('tvm-Typeahead', styles.root, className)}
      >
        {inlineProps ? (
          parts
        ) : (
          <ClickOutside
            className="tvm-Typeahead-backdrop"
            isBlock
            isActive={isOpen && isVisible && !presses.isOnInput}
            isClickThroughPortaled={isPortaled}
            shouldPropagateMouseEvents
            onClickOutside={() => closeMenu({ autoFocus: false })}
          >
            {parts}
          </ClickOutside>
        )}
      </div>
    </TypeaheadContext>
  );
}
TypeaheadWrapper.displayName = 'Wrapper';

function keysOf(openKey: NonNullable<InlineTypeahead['customOpenKey']>): readonly string[] {
  return 'keys' in openKey ? openKey.keys : [openKey.key];
}
