import {
  type HTMLAttributes,
  type KeyboardEvent,
  type RefObject,
  type SyntheticEvent,
  useCallback,
  useLayoutEffect,
  useReducer,
  useRef,
} from 'react';
import { chainHandlers } from '../element/chain-handlers.ts';
import { holdDoubleClick } from '../element/hold-double-click.ts';
import { isTextField } from '../element/is-text-field.ts';
import { useGeneratedId } from '../element/use-generated-id.ts';
import { useOverlayParts } from '../overlay/late-overlays.ts';
import { interactiveElements } from './interactive-elements.ts';
import { useMenuRows } from './menu-rows.ts';
import {
  type CloseOptions,
  initialMenuState,
  lastRow,
  menuReducer,
  noRow,
  type OpenMenu,
} from './menu-state.ts';
import { focusRow, isLink, registeredRow } from './row-elements.ts';
import { rowByKey, rowByMove } from './row-navigation.ts';
import { useMenuReactions } from './use-menu-reactions.ts';

export type MenuSelectionEvent = SyntheticEvent<Element>;

export interface MenuOptions {
  triggerRef: RefObject<HTMLElement | null>;
  /** The panel. */
  contentRef: RefObject<HTMLElement | null>;
  onSelection?: ((value: unknown, event: MenuSelectionEvent) => void) | undefined;
  /** Called after every opening and every closing. */
  onToggle?: ((event: { isOpen: boolean }) => void) | undefined;
  /** A choice closes the menu, unless it asks to stay. */
  closeOnSelection?: boolean;
  shouldFocusDisabledRows?: boolean;
  /** Letters jump to the rows that begin with them. */
  allowLetterNavigation?: boolean;
  allowSpaceBarToOpenMenu?: boolean;
  allowArrowKeysToOpenMenu?: boolean;
  /** False: the arrow keys move the focus one timer later. */
  focusNextItemImmediately?: boolean;
  /** Moves the focus from the trigger into the open panel. */
  focusMenuRowTriggerKey?: string;
  /** Further elements of the panel that the Tab key reaches. */
  interactiveRowSelectors?: string | readonly string[];
  /** Milliseconds that focus moves wait after opening and closing. */
  delayFocus?: number | undefined;
  /** Enter outside the rows chooses the first one that can be chosen. */
  shouldHighlightFirstRow?: boolean;
  isContentLabelledByTrigger?: boolean;
  /** The position of the row that the keyboard comes to first; that at the edge by default. */
  initialRow?: number | undefined;
  /** The panel is one of the overlays that come late: until they are there, the menu isn't open. */
  isPanelLate?: boolean;
  /** Gets what a late panel shows: until that is there, the menu isn't open either. */
  prepare?: (() => Promise<void>) | undefined;
}

export interface ToggleOptions {
  autoFocus?: boolean;
}

type ElementProps = HTMLAttributes<HTMLElement>;

/** State, keyboard and focus of a pop-up list. It draws nothing. */
export function useMenu({
  triggerRef,
  contentRef,
  onSelection,
  onToggle,
  closeOnSelection = false,
  shouldFocusDisabledRows = true,
  allowLetterNavigation = true,
  allowSpaceBarToOpenMenu = true,
  allowArrowKeysToOpenMenu = true,
  focusNextItemImmediately = true,
  focusMenuRowTriggerKey = 'Tab',
  interactiveRowSelectors = [],
  delayFocus,
  shouldHighlightFirstRow = false,
  isContentLabelledByTrigger = false,
  initialRow,
  isPanelLate = false,
  prepare,
}: MenuOptions) {
  const [wantedState, dispatch] = useReducer(menuReducer, initialMenuState);
  const { open } = wantedState;
  const takesFocus = open !== false && open.autoFocus;
  const parts = useOverlayParts({ isOpen: isPanelLate && open !== false, takesFocus, prepare });
  const isHere = !isPanelLate || parts !== undefined;
  const state = isHere ? wantedState : { ...wantedState, open: false as const };
  const menuRows = useMenuRows({ shouldFocusDisabledRows });
  const triggerId = useGeneratedId('menu', isContentLabelledByTrigger ? undefined : '');
  const isOpen = state.open !== false;

  // Timers and events of the page find what is true when they come.
  const latest = useRef({ menuRows, onToggle });
  useLayoutEffect(() => {
    latest.current = { menuRows, onToggle };
  });

  const openMenu = useCallback(({ autoFocus = true, index = 0 }: Partial<OpenMenu> = {}) => {
    dispatch({ type: 'OPEN', open: { autoFocus, index } });
  }, []);

  const closeMenu = useCallback(
    ({ autoFocus = false, ref, immediate = false }: CloseOptions = {}) => {
      dispatch({ type: 'CLOSE' });
      if (!autoFocus || !ref) return;
      const focus = () => ref.current?.focus({ preventScroll: true });
      if (immediate || delayFocus === undefined) focus();
      else setTimeout(focus, delayFocus);
    },
    [delayFocus],
  );

  const toggleMenu = useCallback(
    (options: ToggleOptions = {}) => {
      if (isOpen) closeMenu({ autoFocus: options.autoFocus === true, ref: triggerRef });
      else openMenu({ autoFocus: options.autoFocus ?? true, index: initialRow ?? 0 });
    },
    [isOpen, closeMenu, openMenu, triggerRef, initialRow],
  );

  const setSelected = useCallback(
    (value: unknown, event: MenuSelectionEvent, { stayOpen = false } = {}) => {
      if (event.target instanceof HTMLElement && menuRows.items.get(event.target)?.disabled) return;
      if (closeOnSelection && !stayOpen) {
        const { activeElement } = document;
        // What the row did may have led the keyboard elsewhere, such as into a field: there they go on.
        const isLedOn =
          activeElement !== document.body &&
          activeElement !== event.target &&
          !activeElement?.closest('[role="menu"]');
        // A screen reader presses without a pointer, which shows in the number of clicks.
        const isByPointer = event.nativeEvent instanceof MouseEvent && event.nativeEvent.detail > 0;
        const performCloseMenu = {
          autoFocus: !isByPointer && !isLedOn,
          ref: triggerRef,
          immediate: true,
        };
        dispatch({ type: 'DEFER_CLOSE', performCloseMenu });
        // The row is still there for a moment: what it does would be done twice.
        holdDoubleClick();
      }
      onSelection?.(value, event);
    },
    [menuRows.items, closeOnSelection, onSelection, triggerRef],
  );

  const { setFocusIndex } = menuRows;
  const setFocused = useCallback(
    (value: unknown, index?: number) => {
      dispatch({ type: 'SET_VALUE', value });
      dispatch({ type: 'SET_IS_FOCUSING', isFocusing: false });
      if (index) setFocusIndex(index);
    },
    [setFocusIndex],
  );

  const setSyntheticFocus = useCallback(() => {
    dispatch({ type: 'SET_IS_FOCUSING', isFocusing: true });
    setTimeout(() => dispatch({ type: 'SET_IS_FOCUSING', isFocusing: false }));
  }, []);

  // A function fits every kind of element, an object only its own.
  const attachTrigger = useCallback(
    (element: HTMLElement | null) => {
      triggerRef.current = element;
    },
    [triggerRef],
  );

  const focusTrigger = useCallback(
    () => triggerRef.current?.focus({ preventScroll: true }),
    [triggerRef],
  );

  useMenuReactions({ state, dispatch, closeMenu, contentRef, delayFocus, rows: menuRows, latest });

  const closeToTrigger = (immediate = false) =>
    closeMenu({ autoFocus: true, ref: triggerRef, immediate });

  function handleTriggerKeyDown(event: KeyboardEvent<HTMLElement>) {
    dispatch({ type: 'SET_TRIGGERED_BY_KEY', value: true });
    if (isOpen) {
      const panel = contentRef.current;
      if (!panel || event.key !== focusMenuRowTriggerKey) return;
      const [first] = interactiveElements(panel, interactiveRowSelectors);
      if (!first) return;
      dispatch({ type: 'SET_IS_FOCUSING', isFocusing: true });
      setTimeout(() => first.focus());
      return;
    }
    if (!allowArrowKeysToOpenMenu) return;
    if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return;
    event.preventDefault();
    openMenu({
      autoFocus: true,
      index: initialRow ?? (event.key === 'ArrowDown' ? 0 : lastRow),
    });
  }

  function handleTriggerKeyUp(event: KeyboardEvent<HTMLElement>) {
    if (event.key !== ' ' || !allowSpaceBarToOpenMenu) return;
    event.preventDefault();
    dispatch({ type: 'SET_SHOULD_TRIGGER_CLICK', value: false });
    openMenu({ autoFocus: true, index: initialRow ?? 0 });
  }

  function handleTriggerClick() {
    if (!state.shouldTriggerClick) return;
    toggleMenu({ autoFocus: state.triggeredByKey });
    dispatch({ type: 'RESET_TRIGGERED_BY_KEY' });
    dispatch({ type: 'RESET_SHOULD_TRIGGER_CLICK' });
  }

  function moveByKey(event: KeyboardEvent<HTMLElement>) {
    event.preventDefault();
    event.stopPropagation();
    dispatch({ type: 'SET_IS_FOCUSING', isFocusing: true });
    const move = () => {
      const rows = latest.current.menuRows;
      const records = [...rows.items.values()];
      const from = rows.selectedIndex;
      const isFirst = from === noRow && event.key.startsWith('Arrow');
      const target = isFirst
        ? (initialRow ?? (event.key === 'ArrowDown' ? 0 : lastRow))
        : rowByMove(records, from, event.key);
      focusRow(rows, target);
    };
    if (focusNextItemImmediately) move();
    else setTimeout(move);
  }

  function handleTab(event: KeyboardEvent<HTMLElement>, isFromRow: boolean) {
    const panel = contentRef.current;
    if (!panel) return;
    const reachable = interactiveElements(panel, interactiveRowSelectors);
    const edge = event.shiftKey ? reachable[0] : reachable.at(-1);
    const isLeaving = edge === undefined || edge === document.activeElement;
    if (isFromRow && reachable.length <= menuRows.items.size) {
      event.preventDefault();
      closeToTrigger();
    } else if (isLeaving) {
      if (edge) event.preventDefault();
      closeToTrigger();
    }
  }

  function handleRootKeyDown(event: KeyboardEvent<HTMLElement>) {
    // A word that is being written in a field of the panel has the keys to itself.
    if (!isOpen || event.nativeEvent.isComposing) return;
    const row = registeredRow(menuRows, event.target);
    switch (event.key) {
      case 'Tab':
        handleTab(event, row !== undefined);
        return;
      case 'Escape':
        event.preventDefault();
        // What lies around the menu closes with the next press.
        event.stopPropagation();
        closeToTrigger(true);
        return;
      case 'ArrowDown':
      case 'ArrowUp':
        moveByKey(event);
        return;
      case 'Home':
      case 'End':
        // In a field they move the caret.
        if (!isTextField(event.target)) moveByKey(event);
        return;
      case 'ArrowLeft':
      case 'ArrowRight':
      case ' ':
        if (!row) break;
        event.preventDefault();
        event.stopPropagation();
        return;
      case 'Enter':
        if (row) {
          event.stopPropagation();
          // A link follows itself, and its click is the choice.
          if (isLink(row)) return;
          event.preventDefault();
          setSelected(state.value, event);
          return;
        }
        if (shouldHighlightFirstRow) {
          const first = [...menuRows.items.values()].find(({ disabled }) => !disabled);
          if (first) setSelected(first.itemValue, event);
          return;
        }
        break;
    }
    const isShortcut = event.ctrlKey || event.metaKey || event.altKey;
    if (!allowLetterNavigation || isShortcut || isTextField(event.target)) return;
    // No letter or sign is for the page behind the menu, such as the one that opens a search.
    if (event.key.length === 1) event.preventDefault();
    focusRow(menuRows, rowByKey([...menuRows.items.values()], menuRows.selectedIndex, event.key));
  }

  function handleRootKeyUp(event: KeyboardEvent<HTMLElement>) {
    if (!isOpen || event.key !== ' ') return;
    const row = registeredRow(menuRows, event.target);
    if (!row) return;
    event.preventDefault();
    // The click opens the address in the window that the link names.
    if (isLink(row)) row.click();
    else setSelected(state.value, event);
  }

  return {
    isOpen: state.open,
    hasContents: isHere,
    value: state.value,
    isFocusing: state.isFocusing,
    menuRows,
    openMenu,
    closeMenu,
    toggleMenu,
    setSelected,
    setFocused,
    setSyntheticFocus,
    focusTrigger,
    getRootProps(extra: ElementProps) {
      return {
        ...extra,
        onKeyDown: chainHandlers(handleRootKeyDown, extra.onKeyDown),
        onKeyUp: chainHandlers(handleRootKeyUp, extra.onKeyUp),
      };
    },
    getTriggerProps(extra?: ElementProps) {
      return {
        ref: attachTrigger,
        'aria-haspopup': true,
        'aria-expanded': isOpen,
        ...(isContentLabelledByTrigger && { id: triggerId }),
        ...extra,
        onMouseDown: chainHandlers(
          () => dispatch({ type: 'RESET_TRIGGERED_BY_KEY' }),
          extra?.onMouseDown,
        ),
        onClick: chainHandlers(handleTriggerClick, extra?.onClick),
        onKeyDown: chainHandlers(handleTriggerKeyDown, extra?.onKeyDown),
        onKeyUp: chainHandlers(handleTriggerKeyUp, extra?.onKeyUp),
      };
    },
    getContentProps(extra?: ElementProps) {
      return {
        role: 'menu',
        tabIndex: -1,
        ...(isContentLabelledByTrigger && { 'aria-labelledby': triggerId }),
        ...extra,
      };
    },
  };
}
