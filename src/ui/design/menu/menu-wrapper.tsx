import {
  type HTMLAttributes,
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
import { holdDoubleClick } from '../element/hold-double-click.ts';
import { joinClasses } from '../element/join-classes.ts';
import type { ElementHandle } from '../overlay/anchor.ts';
import { ClickOutside } from '../overlay/click-outside.tsx';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import * as styles from './menu.css.ts';
import type { MenuContentHandle } from './menu-content.tsx';
import {
  MenuContext,
  type MenuContextValue,
  type MenuSize,
  panelMotionTime,
} from './menu-context.ts';
import type { MenuRows } from './menu-rows.ts';
import type { CloseOptions, OpenMenu } from './menu-state.ts';
import { useActiveSubmenu } from './use-active-submenu.ts';
import { type MenuSelectionEvent, type ToggleOptions, useMenu } from './use-menu.ts';

type MenuLogic = ReturnType<typeof useMenu>;

/** What the children of a menu are drawn with. */
export interface MenuHandles {
  openMenu: (options?: Partial<OpenMenu>) => void;
  closeMenu: (options?: CloseOptions) => void;
  toggleMenu: (options?: ToggleOptions) => void;
  /** For the element that opens the menu. */
  getTriggerProps: MenuLogic['getTriggerProps'];
  /** For `Menu.Content`. */
  getContentProps: (extra?: HTMLAttributes<HTMLElement>) => HTMLAttributes<HTMLElement> & {
    ref: RefObject<MenuContentHandle | null>;
    open: boolean;
    triggerRef: RefObject<HTMLElement | null>;
  };
  /** From the first opening on, what `prepare` gets is there to be drawn. */
  hasContents: boolean;
  menuRows: MenuRows;
  triggerRef: RefObject<HTMLElement | null>;
  contentRef: RefObject<MenuContentHandle | null>;
  setSelected: MenuLogic['setSelected'];
}

export interface MenuWrapperHandle extends ElementHandle {
  focusTrigger: () => void;
  /** Places the panel again. */
  updateContent: () => void;
  closeMenu: (options?: CloseOptions) => void;
  openMenu: (options?: Partial<OpenMenu>) => void;
}

export interface MenuWrapperProps<Value = unknown>
  extends Omit<HTMLAttributes<HTMLElement>, 'children' | 'onToggle'> {
  ref?: Ref<MenuWrapperHandle>;
  /** Draws the trigger and the content. */
  children: (menu: MenuHandles) => ReactNode;
  onSelection?(value: Value, event: MenuSelectionEvent): void;
  onToggle?: (event: { isOpen: boolean }) => void;
  closeOnSelection?: boolean;
  /** A click outside closes the menu. The focus stays where that click leaves it. */
  closeOnBlur?: boolean;
  /** Even when somebody prevented what the click does by default. */
  closeOnBlurWhenDefaultPrevented?: boolean;
  /** Lets a click outside reach the page as well. */
  shouldPropagateClickOutsideMouseEvents?: boolean;
  /** Draws the panel in a layer at the end of the document. */
  isPortaled?: boolean;
  /** The panel is at least as wide as the trigger. */
  matchContainingWidth?: boolean;
  /** False: the end of a long panel may lie outside the window, where nobody reaches it. */
  hasMaxHeight?: boolean;
  shouldFocusDisabledRows?: boolean;
  isBlock?: boolean;
  /** Submenus slide into the place of the panel instead of opening beside it. */
  slideSubmenu?: boolean;
  /** Draws the panel in the opposite mode. */
  inverse?: boolean;
  isContentLabelledByTrigger?: boolean;
  /** The position of the row that the keyboard comes to first; that at the edge by default. */
  initialRow?: number | undefined;
  /** Of the rows. */
  size?: MenuSize;
  /**
   * Gets what the panel shows, where that comes late: when somebody comes near the trigger, and at the latest
   * with the first opening, which waits for it.
   */
  prepare?: (() => Promise<void>) | undefined;
}

/** The root of a menu. */
export function MenuWrapper<Value = unknown>(props: MenuWrapperProps<Value>) {
  return <MenuRoot {...props} parentMenuContext={null} />;
}
MenuWrapper.displayName = 'Menu.Wrapper';

interface MenuRootProps<Value> extends MenuWrapperProps<Value> {
  /** The menu in which this one is a submenu. */
  parentMenuContext: MenuContextValue | null;
}

/** A menu or a submenu. */
export function MenuRoot<Value>({
  ref,
  parentMenuContext,
  children,
  onSelection,
  onToggle,
  closeOnSelection = true,
  closeOnBlur = true,
  closeOnBlurWhenDefaultPrevented = true,
  shouldPropagateClickOutsideMouseEvents = false,
  isPortaled = true,
  matchContainingWidth = false,
  hasMaxHeight = true,
  shouldFocusDisabledRows = true,
  isBlock = false,
  slideSubmenu = false,
  inverse = false,
  isContentLabelledByTrigger = false,
  initialRow,
  size = 'medium',
  prepare,
  className,
  ...others
}: MenuRootProps<Value>) {
  const wrapperRef = useRef<HTMLDivElement>(null);
  const triggerRef = useRef<HTMLElement>(null);
  const panelRef = useRef<HTMLElement>(null);
  const contentRef = useRef<MenuContentHandle>(null);
  const isSubmenu = parentMenuContext !== null;

  const options: { onSelection?(value: unknown, event: MenuSelectionEvent): void } = {
    ...(onSelection && { onSelection }),
  };
  const menu = useMenu({
    ...options,
    triggerRef,
    contentRef: panelRef,
    onToggle,
    closeOnSelection,
    shouldFocusDisabledRows,
    isContentLabelledByTrigger,
    initialRow,
    // A panel that slides in would be scrolled into view by the focus.
    delayFocus: slideSubmenu ? panelMotionTime : undefined,
    isPanelLate: true,
    prepare,
  });
  const { openMenu, setSelected, setFocused, menuRows, value, focusTrigger } = menu;
  const isOpen = menu.isOpen !== false;

  const submenu = useActiveSubmenu();
  const { close: closeActiveSubmenu, register: registerActiveSubmenu, hasActiveSubmenu } = submenu;
  useEffect(() => {
    if (isOpen) holdDoubleClick();
    else closeActiveSubmenu({ autoFocus: false });
  }, [isOpen, closeActiveSubmenu]);

  const { closeMenu: closeOwnMenu } = menu;
  const closeMenu = useCallback(
    (closeOptions?: CloseOptions) => {
      closeActiveSubmenu({ autoFocus: false });
      closeOwnMenu(closeOptions);
    },
    [closeActiveSubmenu, closeOwnMenu],
  );

  const [availableHeight, setAvailableHeight] = useState<number>();
  const setMaxMenuHeight = useCallback(
    // Whole pixels, or each would be a reason to look for a place again.
    (height: number) => setAvailableHeight(Math.floor(height)),
    [],
  );
  const maxHeight = hasMaxHeight ? availableHeight : undefined;
  const topLevelTriggerRef = parentMenuContext?.topLevelTriggerRef ?? triggerRef;

  const context = useMemo<MenuContextValue>(
    () => ({
      isPortaled,
      contentRef: panelRef,
      value,
      setSelected,
      setFocused,
      maxHeight,
      setMaxMenuHeight,
      isSubmenu,
      hasActiveSubmenu,
      topLevelTriggerRef,
      parentMenuContext,
      menuRows,
      registerActiveSubmenu,
      closeActiveSubmenu,
      closeMenu,
      hasMaxHeight,
      shouldMatchContainerWidth: matchContainingWidth,
      slideSubmenu,
      inverse,
      closeOnSelection,
      size,
    }),
    [
      isPortaled,
      value,
      setSelected,
      setFocused,
      maxHeight,
      setMaxMenuHeight,
      isSubmenu,
      hasActiveSubmenu,
      topLevelTriggerRef,
      parentMenuContext,
      menuRows,
      registerActiveSubmenu,
      closeActiveSubmenu,
      closeMenu,
      hasMaxHeight,
      matchContainingWidth,
      slideSubmenu,
      inverse,
      closeOnSelection,
      size,
    ],
  );

  useImperativeHandle(
    ref,
    () => ({
      focusTrigger,
      updateContent: () => contentRef.current?.update(),
      closeMenu,
      openMenu,
      get contextElement() {
        return wrapperRef.current;
      },
    }),
    [focusTrigger, closeMenu, openMenu],
  );

  const rootProps = menu.getRootProps(others);
  const parts = children({
    openMenu,
    closeMenu,
    toggleMenu: menu.toggleMenu,
    getTriggerProps: menu.getTriggerProps,
    getContentProps: (extra) => ({
      ref: contentRef,
      open: isOpen,
      triggerRef,
      ...menu.getContentProps(extra),
    }),
    hasContents: menu.hasContents,
    menuRows,
    triggerRef,
    contentRef,
    setSelected,
  });

  return (
    <MenuContext value={context}>
      <div
        {...(prepare && { onPointerEnter: prepare, onFocus: prepare })}
        {...(isSubmenu ? onlyFromPanel(rootProps, panelRef) : rootProps)}
        ref={wrapperRef}
        className={joinClasses(
          'tvm-Menu',
          styles.wrapper({ isBlock }),
          useInverseClass(inverse),
          className,
        )}
      >
        {isSubmenu ? (
          parts
        ) : (
          <ClickOutside
            className="tvm-Menu-backdrop"
            isBlock={isBlock}
            isActive={isOpen}
            isClickThroughPortaled={isPortaled}
            shouldPropagateMouseEvents={shouldPropagateClickOutsideMouseEvents}
            shouldClickOutsideWhenDefaultPrevented={closeOnBlurWhenDefaultPrevented}
            onClickOutside={() => {
              if (closeOnBlur) closeMenu({ autoFocus: false, immediate: true });
            }}
          >
            {parts}
          </ClickOutside>
        )}
      </div>
    </MenuContext>
  );
}

type KeyHandler = (event: KeyboardEvent<HTMLElement>) => void;

/**
 * A submenu stands inside its parent: it leaves the keys of its trigger row to the parent, and its
 * parent gets none of its own.
 */
function onlyFromPanel(
  props: { onKeyDown: KeyHandler; onKeyUp: KeyHandler },
  panelRef: RefObject<HTMLElement | null>,
) {
  const guard =
    (handler: KeyHandler): KeyHandler =>
    (event) => {
      if (!(event.target instanceof Node) || !panelRef.current?.contains(event.target)) return;
      handler(event);
      event.stopPropagation();
    };
  return { ...props, onKeyDown: guard(props.onKeyDown), onKeyUp: guard(props.onKeyUp) };
}
