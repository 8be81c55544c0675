/*
 * Draws a menu row as whichever tag the caller picks, registers it for the keyboard of its menu,
 * and offers the parts that make up its usual layout. The menu comes from the context, and a row
 * outside any menu falls back to `noMenuRows`, whose methods do nothing. One element ref serves
 * the registration, the handle and the caller's own ref. Pointer and click handlers are wrapped,
 * so that entering a row closes a neighbour's submenu and a disabled row ignores clicks.
 */
import {
  type AriaRole,
  type ComponentPropsWithRef,
  createElement,
  type HTMLAttributes,
  type JSX,
  type MouseEvent,
  type ReactNode,
  type Ref,
  useContext,
  useImperativeHandle,
  useRef,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import type { ElementHandle } from '../overlay/anchor.ts';
import { usePrefersReducedMotion } from '../theme/use-prefers-reduced-motion.ts';
import * as styles from './menu.css.ts';
import { MenuContext } from './menu-context.ts';
import { noMenuRows } from './menu-rows.ts';
import { useMenuRow } from './use-menu-row.ts';

/** A row that a tooltip can stand next to. */
export interface MenuRowHandle extends ElementHandle {
  focus: (options?: FocusOptions) => void;
  /**
   * Undefined while the row has no element.
   */
  getBoundingClientRect: () => DOMRect | undefined;
}

export interface MenuRowProps extends Omit<HTMLAttributes<HTMLElement>, 'children'> {
  /**
   * Gets the handle and not the element, for which there is `_elementRef`.
   */
  ref?: Ref<MenuRowHandle> | undefined;
  tagName?: keyof JSX.IntrinsicElements;
  role?: AriaRole | undefined;
  /** Only interactive rows take part in keyboard navigation. */
  interactive?: boolean;
  /**
   * The row stays in the document and still receives events; its click is stopped in the handler.
   */
  disabled?: boolean | undefined;
  tone?: 'neutral' | 'destructive';
  /** The children by default. */
  withTitle?: ReactNode;
  /**
   * Like the title and the accessories, ignored when `preferComposition` is set.
   */
  withSubtitle?: ReactNode;
  withLeftAccessory?: ReactNode;
  withRightAccessory?: ReactNode;
  /** The children are the whole row. */
  preferComposition?: boolean;
  /**
   * Passed on among the remaining props, so it suits a `tagName` such as `a`.
   */
  href?: string | undefined;
  target?: string | undefined;
  rel?: string | undefined;
  /** Shows a state for good. */
  _pseudoClass?: 'hover' | 'focus' | 'active';
  /** The row opens a submenu, and belongs to the menu around that. */
  _isSubmenuTrigger?: boolean;
  _elementRef?: Ref<HTMLElement> | undefined;
  /**
   * Serves as the title only when `withTitle` is null or undefined. With `withTitle` "Save" and
   * children "Store", only "Save" is drawn; an empty string also keeps the children out.
   */
  children?: ReactNode;
}

/** One row of a menu. */
export function MenuRow({
  ref,
  tagName = 'div',
  role = 'menuitem',
  interactive = false,
  disabled,
  tone = 'neutral',
  withTitle,
  withSubtitle,
  withLeftAccessory,
  withRightAccessory,
  preferComposition = false,
  tabIndex: _tabIndex,
  onClick,
  onMouseEnter,
  className,
  _pseudoClass: pseudoClass,
  _isSubmenuTrigger: isSubmenuTrigger = false,
  _elementRef: givenElementRef,
  children,
  ...others
}: MenuRowProps) {
  const context = useContext(MenuContext);
  // The trigger of a submenu is rendered inside the context of that submenu, so it goes one level
  // up to reach the menu whose row it is. For a root menu that parent is null, hence the optional
  // access below.
  const menu = isSubmenuTrigger ? context?.parentMenuContext : context;
  const elementRef = useRef<HTMLElement>(null);
  const mergedRef = useMergedRef(elementRef, givenElementRef);
  const { hasReducedMotion } = usePrefersReducedMotion();
  const { getItemProps } = useMenuRow(
    { interactive, disabled, ref: elementRef, role },
    menu?.menuRows ?? noMenuRows,
  );

  useImperativeHandle(
    ref,
    () => ({
      // The element is read at each call, which is why the handle can be built once with no
      // dependencies.
      focus: (options) => elementRef.current?.focus(options),
      getBoundingClientRect: () => elementRef.current?.getBoundingClientRect(),
      get contextElement() {
        return elementRef.current;
      },
    }),
    [],
  );

  // Only the boolean counts: `aria-expanded` given as the string "true" leaves this false.
  const isOwnSubmenuOpen = isSubmenuTrigger && others['aria-expanded'] === true;

  // What follows the spread of `getItemProps` replaces entries of the same name, so the ref, both
  // handlers and the class name must stay after it.
  return createElement(
    tagName,
    {
      ...getItemProps(others),
      ref: mergedRef,
      onMouseEnter: (event: MouseEvent<HTMLElement>) => {
        // Entering the trigger of the open submenu must not close it; entering any other row of
        // the same menu does. A row inside the submenu asks its own menu, so the submenu it stands
        // in stays open.
        if (!isOwnSubmenuOpen) menu?.closeActiveSubmenu();
        onMouseEnter?.(event);
      },
      onClick: (event: MouseEvent<HTMLElement>) => {
        // `preventDefault` keeps a disabled link from being followed, and the caller's handler
        // isn't run. The event still bubbles to the elements around.
        if (disabled) event.preventDefault();
        else onClick?.(event);
      },
      className: joinClasses(
        'tvm-Menu-row',
        `tvm-Menu-row--${tone}`,
        styles.row({
          size: menu?.size ?? 'medium',
          hasReducedMotion,
          isInteractive: interactive,
          focus: pseudoClass === 'focus',
          active: pseudoClass === 'active',
          hover: pseudoClass === 'hover',
        }),
        styles.rowTone({ tone, disabled: disabled ?? false }),
        disabled && 'tvm-Menu-row--disabled',
        interactive && 'tvm-Menu-row--interactive',
        pseudoClass === 'active' && 'tvm-Menu-row--active',
        pseudoClass === 'focus' && 'tvm-Menu-row--focused',
        pseudoClass === 'hover' && 'tvm-Menu-row--hover',
        hasReducedMotion && 'tvm-Menu-row--reducedMotion',
        className,
      ),
    },
    preferComposition ? (
      children
    ) : (
      <>
        {withLeftAccessory && <MenuRowAccessory>{withLeftAccessory}</MenuRowAccessory>}
        <MenuRowContent>
          <MenuRowTitle>{withTitle ?? children}</MenuRowTitle>
          {withSubtitle && <MenuRowSubtitle>{withSubtitle}</MenuRowSubtitle>}
        </MenuRowContent>
        {withRightAccessory && <MenuRowAccessory>{withRightAccessory}</MenuRowAccessory>}
      </>
    ),
  );
}
MenuRow.displayName = 'Menu.Row';

/**
 * The ref is one of these props and reaches the `span` with the others.
 */
type PartProps = ComponentPropsWithRef<'span'>;

/** The column of title and subtitle, which takes the room between the accessories. */
export function MenuRowContent({ className, ...others }: PartProps) {
  // The class name comes after the spread in each of these parts, so a caller's class is added to
  // the part's own and doesn't replace it.
  return <span {...others} className={joinClasses(styles.rowContent, className)} />;
}
MenuRowContent.displayName = 'Menu.RowContent';

export function MenuRowTitle({ className, ...others }: PartProps) {
  return <span {...others} className={joinClasses(styles.rowTitle, className)} />;
}
MenuRowTitle.displayName = 'Menu.RowTitle';

export function MenuRowSubtitle({ className, ...others }: PartProps) {
  return <span {...others} className={joinClasses(styles.rowSubtitle, className)} />;
}
MenuRowSubtitle.displayName = 'Menu.RowSubtitle';

/**
 * Used on both sides of a row; exported like the other parts, so that a row with
 * `preferComposition` can build the same layout.
 */
export function MenuRowAccessory({ className, ...others }: PartProps) {
  return <span {...others} className={joinClasses(styles.rowAccessory, className)} />;
}
MenuRowAccessory.displayName = 'Menu.RowAccessory';
