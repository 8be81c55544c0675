/*
 * Renders a menu row together with the panel it opens, either beside the row or in the place of
 * the outer panel. Submenu makes a nested menu that takes its settings from the enclosing one and
 * passes choices up to it, and SubmenuParts handles the pointer, the keys and the placement.
 * Opening registers a closing function with the parent, which keeps one open submenu at a time,
 * and the handlers here close through the parent too, so that its record stays right.
 */
import {
  type HTMLAttributes,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  useContext,
  useEffect,
  useRef,
  useState,
} from 'react';
import { isTextField } from '../element/is-text-field.ts';
import { ChevronLeft, ChevronRight } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import type { Placement } from '../overlay/use-floating-box.ts';
import { MenuContent, type MenuContentProps } from './menu-content.tsx';
import { MenuContentContext, useMenuContext } from './menu-context.ts';
import { MenuRow } from './menu-row.tsx';
import { MenuSegment } from './menu-segment.tsx';
import type { CloseOptions } from './menu-state.ts';
import { type MenuHandles, MenuRoot } from './menu-wrapper.tsx';
import { focusRow } from './row-elements.ts';
import { rowByMove } from './row-navigation.ts';

export interface SubmenuProps {
  /** Handed to the trigger row and to the two callbacks. */
  id?: string;
  /** What the row says that opens the submenu. */
  withTriggerContent?: ReactNode;
  /**
   * Shown on the trigger row only, not on the row that leads back.
   */
  withLeftAccessory?: ReactNode;
  /**
   * A chevron when left undefined. Null shows none, since the default replaces only undefined.
   */
  withRightAccessory?: ReactNode;
  /**
   * Handed on to MenuContent, and true unless given.
   */
  auto?: boolean;
  /** Where it opens, unless submenus slide. */
  placement?: Placement;
  /** Milliseconds that the pointer has to rest on the row. */
  openDelay?: number;
  /** A disabled submenu never opens. */
  disabled?: boolean;
  /** False: a choice in the submenu leaves the whole menu open. */
  closeOnSelection?: boolean;
  /** The key and pointer handlers of these two run before the submenu's own. */
  triggerProps?: HTMLAttributes<HTMLElement>;
  /**
   * Its key handlers are called from the panel's own, which would otherwise replace them.
   */
  contentProps?: HTMLAttributes<HTMLElement>;
  contentClassName?: string;
  /**
   * Runs when the panel reports that its content has opened, not at the key or click.
   */
  onSubmenuOpened?: (id: string | undefined) => void;
  /**
   * Runs just before the submenu is told to close.
   */
  onSubmenuClosed?: (id: string | undefined) => void;
  /**
   * Passed on only when given, so that an undefined value does not reach MenuContent.
   */
  motionProvider?: MenuContentProps['motionProvider'];
  children?: ReactNode;
}

/** A row that opens a further menu, beside it or in place of its own. */
export function Submenu({ closeOnSelection, ...others }: SubmenuProps) {
  // The enclosing menu, because the hook runs outside the new MenuRoot. In SubmenuParts the same
  // hook gives the submenu's own context, with this one as parentMenuContext. A choice climbs
  // through setSelected one level at a time.
  const parent = useMenuContext('Menu.Submenu');
  return (
    <MenuRoot
      parentMenuContext={parent}
      className="tvm-Menu--submenu"
      isBlock
      isPortaled={parent.isPortaled}
      slideSubmenu={parent.slideSubmenu}
      inverse={parent.inverse}
      size={parent.size}
      shouldFocusDisabledRows={parent.menuRows.shouldFocusDisabledRows}
      closeOnSelection={closeOnSelection !== false}
      onSelection={(value, event) =>
        parent.setSelected(value, event, { stayOpen: closeOnSelection === false })
      }
    >
      {(menu) => <SubmenuParts {...others} menu={menu} />}
    </MenuRoot>
  );
}
Submenu.displayName = 'Menu.Submenu';

function SubmenuParts({
  menu,
  id,
  withTriggerContent,
  withLeftAccessory,
  withRightAccessory = <UIIcon src={ChevronRight} size="small" />,
  auto = true,
  placement = 'right-start',
  openDelay = 0,
  disabled = false,
  triggerProps,
  contentProps,
  contentClassName,
  onSubmenuOpened,
  onSubmenuClosed,
  motionProvider,
  children,
}: Omit<SubmenuProps, 'closeOnSelection'> & { menu: MenuHandles }) {
  const { parentMenuContext: parent, topLevelTriggerRef } = useMenuContext('Menu.Submenu');
  // The panel around the trigger row, as the submenu's own panel is rendered further down.
  const outerContent = useContext(MenuContentContext);
  // Undefined means that no opening is pending, which onMouseMove tests before it starts one.
  const hoverTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Set on entering and cleared by the first move, so each entry gives at most one opening.
  const hasEntered = useRef(false);
  const [parentWidth, setParentWidth] = useState<number>();
  const { triggerRef, menuRows } = menu;
  const slides = parent?.slideSubmenu ?? false;
  const { open: isOpen, ...contentAttributes } = menu.getContentProps(contentProps);

  // A timer that outlived the row would open a submenu that is gone.
  useEffect(() => () => clearTimeout(hoverTimer.current), []);

  // Also called when the submenu is open already: after the pointer has opened it, Enter must
  // still move the focus inside.
  function open(takesFocus: boolean) {
    clearTimeout(hoverTimer.current);
    hoverTimer.current = undefined;
    // Skipped when this submenu is open, as the active one would then be this very one and would
    // close itself.
    if (!isOpen) parent?.closeActiveSubmenu({ autoFocus: false });
    setParentWidth(parent?.contentRef.current?.offsetWidth);
    // A sliding submenu takes the focus however it was opened, because it covers the panel that
    // had it.
    menu.openMenu({ autoFocus: takesFocus || slides, index: 0 });
    // The options come last and win over the defaults: a sibling that opens passes autoFocus
    // false, so the focus is not drawn back to this row. Registering again replaces the function
    // without running onSubmenuClosed.
    parent?.registerActiveSubmenu((options: CloseOptions = {}) => {
      onSubmenuClosed?.(id);
      menu.closeMenu({ autoFocus: slides, ref: triggerRef, ...options });
    });
  }

  // Goes through the parent and not straight to closeMenu, so that the record of the active
  // submenu is cleared and onSubmenuClosed runs.
  function closeTo(ref: CloseOptions['ref'], immediate = false) {
    parent?.closeActiveSubmenu({ autoFocus: true, ref, immediate });
  }

  // Spread after triggerProps on the row, so each of these replaces the caller's handler and has
  // to call it itself.
  const triggerHandlers = {
    onMouseEnter(event: MouseEvent<HTMLElement>) {
      triggerProps?.onMouseEnter?.(event);
      hasEntered.current = true;
    },
    onMouseMove(event: MouseEvent<HTMLElement>) {
      triggerProps?.onMouseMove?.(event);
      // A pointer that rests where the row appears has entered it, but nobody has moved it there.
      if (!hasEntered.current) return;
      hasEntered.current = false;
      // Sliding submenus do not open on hover, since the whole panel would change under a passing
      // pointer.
      if (disabled || hoverTimer.current !== undefined || slides) return;
      if (openDelay > 0) hoverTimer.current = setTimeout(() => open(false), openDelay);
      else open(false);
    },
    // Cancels an opening that is still waiting, but leaves an open submenu alone.
    onMouseLeave(event: MouseEvent<HTMLElement>) {
      clearTimeout(hoverTimer.current);
      hoverTimer.current = undefined;
      triggerProps?.onMouseLeave?.(event);
    },
    onClick(event: MouseEvent<HTMLElement>) {
      triggerProps?.onClick?.(event);
      event.stopPropagation();
      // Leaves the focus where it is, unless submenus slide.
      open(false);
    },
    onKeyDown(event: KeyboardEvent<HTMLElement>) {
      if (disabled) return;
      triggerProps?.onKeyDown?.(event);
      if (event.key === 'Enter') event.stopPropagation();
      if (event.key === 'Enter' || event.key === 'ArrowRight') open(true);
    },
    // Space acts on release, unlike Enter and ArrowRight, which act on keydown.
    onKeyUp(event: KeyboardEvent<HTMLElement>) {
      triggerProps?.onKeyUp?.(event);
      if (event.key !== ' ' || disabled) return;
      event.stopPropagation();
      event.preventDefault();
      open(true);
    },
  };

  // React events bubble through the component tree, even out of a portal, so a handled key is
  // stopped here. Otherwise the outer panel would act on it as well.
  function handlePanelKeyDown(event: KeyboardEvent<HTMLElement>) {
    contentProps?.onKeyDown?.(event);
    switch (event.key) {
      case 'Tab':
        event.stopPropagation();
        // Else it would go on from the row, out of the menu.
        event.preventDefault();
        closeTo(triggerRef);
        return;
      case 'Escape':
        event.stopPropagation();
        event.preventDefault();
        // With sliding panels Escape skips the trigger row, asks for an immediate close and
        // returns the focus to the outermost trigger.
        if (slides) closeTo(topLevelTriggerRef, true);
        else closeTo(triggerRef);
        return;
      case 'ArrowUp':
      case 'ArrowDown':
      case 'Home':
      case 'End': {
        // In a field they move the caret.
        if (!event.key.startsWith('Arrow') && isTextField(event.target)) return;
        event.stopPropagation();
        event.preventDefault();
        // In the same order as the keys that focusRow counts through, so positions agree. With
        // three focusable rows and the last selected, ArrowDown finds nothing after position 2 and
        // gives 0.
        const rows = [...menuRows.items.values()];
        focusRow(menuRows, rowByMove(rows, menuRows.selectedIndex, event.key));
        return;
      }
      // Leads back one level in both modes, to the row that opened this panel.
      case 'ArrowLeft':
        event.stopPropagation();
        event.preventDefault();
        closeTo(triggerRef);
        return;
    }
  }

  // A sliding panel is anchored like the outer one, with the same trigger, placement and offset,
  // so that it lands in the same place. With an outer panel 220 pixels wide it gets a minWidth of
  // 220. Otherwise the row itself is the anchor.
  const place = slides
    ? {
        triggerRef: topLevelTriggerRef,
        placement: outerContent?.placement ?? 'bottom-start',
        triggerOffset: outerContent?.offset ?? 4,
        // A narrower panel would jump to another place near the edge of the window.
        ...(parentWidth !== undefined && { minWidth: parentWidth }),
      }
    : { triggerRef, placement, triggerOffset: { alignmentAxis: -8 } };

  return (
    <>
      <MenuRow
        {...triggerProps}
        {...triggerHandlers}
        id={id}
        _isSubmenuTrigger
        _elementRef={triggerRef}
        interactive
        disabled={disabled}
        aria-haspopup
        aria-expanded={isOpen}
        withLeftAccessory={withLeftAccessory}
        withRightAccessory={withRightAccessory}
      >
        {withTriggerContent}
      </MenuRow>
      {!disabled && (
        <MenuContent
          {...contentAttributes}
          {...place}
          open={isOpen}
          auto={auto}
          className={contentClassName}
          onContentOpened={() => onSubmenuOpened?.(id)}
          {...(motionProvider && { motionProvider })}
          onKeyDown={handlePanelKeyDown}
          onKeyUp={(event) => {
            // Browsers press a focused button when Space is released, unless the keyup is
            // prevented.
            if (event.key === ' ') event.preventDefault();
            contentProps?.onKeyUp?.(event);
          }}
        >
          {slides && (
            <MenuSegment>
              <MenuRow
                interactive
                withLeftAccessory={<UIIcon src={ChevronLeft} size="small" />}
                onClick={() => closeTo(triggerRef)}
                onKeyDown={(event) => {
                  // Other keys go on to handlePanelKeyDown, so the arrows, Tab and Escape work
                  // from this row as well.
                  if (event.key !== 'Enter') return;
                  event.stopPropagation();
                  closeTo(triggerRef);
                }}
              >
                {withTriggerContent}
              </MenuRow>
            </MenuSegment>
          )}
          {children}
        </MenuContent>
      )}
    </>
  );
}
