/*
 * Draws one result and ties it to the menu of its typeahead. The section hands down position, size
 * and title through RowPlaceContext; the position becomes the index under which the row registers
 * in the shared menuRows. Focus and clicks go back through setFocused and setSelected. Without
 * children, the content is laid out from title, subtitle and accessories, and a joined text is
 * read out in place of the first two.
 */
import {
  type AriaRole,
  type ComponentPropsWithRef,
  createElement,
  type FocusEvent,
  type HTMLAttributes,
  type JSX,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  type Ref,
  useContext,
  useEffect,
  useImperativeHandle,
  useRef,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { isLink } from '../menu/row-elements.ts';
import { useMenuRow } from '../menu/use-menu-row.ts';
import type { ElementHandle } from '../overlay/anchor.ts';
import { textOfNode } from '../text/text-of-node.ts';
import * as styles from './typeahead.css.ts';
import { RowPlaceContext, useRowIndex, useTypeaheadContext } from './typeahead-context.ts';

export interface TypeaheadRowHandle extends ElementHandle {
  /**
   * Undefined while no element is mounted.
   */
  getBoundingClientRect: () => DOMRect | undefined;
}

export interface TypeaheadRowProps extends HTMLAttributes<HTMLElement> {
  ref?: Ref<TypeaheadRowHandle>;
  /** Handed to `onSelection` when the row is chosen. */
  value?: unknown;
  withTitle?: ReactNode;
  withSubtitle?: ReactNode;
  withLeftAccessory?: ReactNode;
  withRightAccessory?: ReactNode;
  tagName?: keyof JSX.IntrinsicElements;
  role?: AriaRole;
  /**
   * The row can still take the focus, but a click neither chooses it nor reaches the owner's
   * `onClick`.
   */
  disabled?: boolean;
  /** Only interactive rows take part in keyboard navigation. */
  interactive?: boolean;
  href?: string;
  target?: string;
  rel?: string;
  /** In place of title, subtitle and accessories. */
  children?: ReactNode;
}

/** One result. */
export function TypeaheadRow({
  ref,
  value,
  withTitle,
  withSubtitle,
  withLeftAccessory,
  withRightAccessory,
  tagName = 'li',
  role = 'option',
  disabled = false,
  interactive = true,
  onClick,
  onFocus,
  onKeyDown,
  className,
  children,
  ...others
}: TypeaheadRowProps) {
  const { menuRows, setFocused, setSelected, highlightedIndex } =
    useTypeaheadContext('Typeahead.Row');
  const elementRef = useRef<HTMLElement>(null);
  // The third row of the second section gets 1 * 100 + 2 = 102. The wrapper's `highlightedIndex`
  // is such a number too, not a place in `menuRows`.
  const index = useRowIndex();
  const { size, onFocusTaken } = useContext(RowPlaceContext);
  const { getItemProps } = useMenuRow(
    { interactive, disabled, ref: elementRef, role, index, itemValue: value },
    menuRows,
  );
  const isHighlighted = interactive && highlightedIndex === index;

  // Built once, so both members look up the element when asked. A changed `tagName` replaces the
  // element, and a stored one would be stale.
  useImperativeHandle(
    ref,
    () => ({
      getBoundingClientRect: () => elementRef.current?.getBoundingClientRect(),
      get contextElement() {
        return elementRef.current;
      },
    }),
    [],
  );

  // Only the first row revealed by the show-more button gets this callback: with 5 rows shown
  // before, the one at position 5. Reporting back clears the section's request, so later
  // renderings don't pull the focus here again.
  useEffect(() => {
    if (!onFocusTaken) return;
    const timer = setTimeout(() => {
      elementRef.current?.focus();
      onFocusTaken();
    });
    return () => clearTimeout(timer);
  }, [onFocusTaken]);

  // Keys after the spread win, so `ref`, `className` and the three handlers below replace any of
  // the same name from `getItemProps`.
  return createElement(
    tagName,
    {
      ...getItemProps(others),
      ref: elementRef,
      className: joinClasses(
        'tvm-Typeahead-row',
        disabled && 'tvm-Typeahead-row--disabled',
        interactive && 'tvm-Typeahead-row--interactive',
        styles.row({ disabled, interactive, size }),
        isHighlighted && 'tvm-Typeahead-row--highlight',
        isHighlighted && styles.highlightedRow,
        className,
      ),
      onFocus(event: FocusEvent<HTMLElement>) {
        // A place among the registered elements, unlike `index`, which jumps by 100 per section.
        // It is -1 for an element that isn't registered.
        setFocused(value, [...menuRows.items.keys()].indexOf(event.currentTarget));
        onFocus?.(event);
      },
      onKeyDown(event: KeyboardEvent<HTMLElement>) {
        if (!disabled) onKeyDown?.(event);
      },
      onClick(event: MouseEvent<HTMLElement>) {
        // A key on a link clicks it, and the link leads on by itself.
        const isLinkByKey = event.detail === 0 && isLink(event.currentTarget);
        // Comes before the return below, so that a disabled link isn't followed either.
        if (disabled || !isLinkByKey) event.preventDefault();
        if (disabled || !interactive) return;
        if (!isLinkByKey) {
          // Selecting comes first. Clearing the focused value afterwards matters to the wrapper,
          // which doesn't close on blur while a row's value is set.
          setSelected(value, event);
          setFocused(undefined);
        }
        onClick?.(event);
      },
    },
    children ?? (
      <RowLayout
        withTitle={withTitle}
        withSubtitle={withSubtitle}
        withLeftAccessory={withLeftAccessory}
        withRightAccessory={withRightAccessory}
      />
    ),
  );
}
TypeaheadRow.displayName = 'Row';

type RowLayoutProps = Pick<
  TypeaheadRowProps,
  'withTitle' | 'withSubtitle' | 'withLeftAccessory' | 'withRightAccessory'
>;

function RowLayout({
  withTitle,
  withSubtitle,
  withLeftAccessory,
  withRightAccessory,
}: RowLayoutProps) {
  const { sectionTitle } = useContext(RowPlaceContext);
  // "Anna" and "Designer" under the section "People" are read as "Anna Designer, People". Empty
  // parts drop out and leave no stray space.
  const text = [textOfNode(withTitle), textOfNode(withSubtitle)].filter(Boolean).join(' ');
  // Read as one sentence. Where the parts have no plain text they are read themselves.
  const isReadAsText = text !== '';
  return (
    <>
      {withLeftAccessory && <TypeaheadRowAccessory>{withLeftAccessory}</TypeaheadRowAccessory>}
      <TypeaheadRowContent>
        <TypeaheadRowTitle aria-hidden={isReadAsText}>{withTitle}</TypeaheadRowTitle>
        {withSubtitle && (
          <TypeaheadRowSubtitle aria-hidden={isReadAsText}>{withSubtitle}</TypeaheadRowSubtitle>
        )}
      </TypeaheadRowContent>
      {isReadAsText && (
        <span className={joinClasses('tvm-Typeahead-accessible-text', styles.accessibleText)}>
          {sectionTitle ? `${text}, ${sectionTitle}` : text}
        </span>
      )}
      {withRightAccessory && <TypeaheadRowAccessory>{withRightAccessory}</TypeaheadRowAccessory>}
    </>
  );
}

type PartProps = ComponentPropsWithRef<'div'>;

export function TypeaheadRowTitle({ className, ...others }: PartProps) {
  return (
    <div
      {...others}
      className={joinClasses('tvm-Typeahead-row-title', styles.rowTitle, className)}
    />
  );
}
TypeaheadRowTitle.displayName = 'RowTitle';

export function TypeaheadRowSubtitle({ className, ...others }: PartProps) {
  return (
    <div
      {...others}
      className={joinClasses('tvm-Typeahead-row-subtitle', styles.rowSubtitle, className)}
    />
  );
}
TypeaheadRowSubtitle.displayName = 'RowSubtitle';

/** The column of title and subtitle, which takes the room between the accessories. */
export function TypeaheadRowContent({ className, ...others }: PartProps) {
  return (
    <div
      {...others}
      className={joinClasses('tvm-Typeahead-row-content', styles.rowContent, className)}
    />
  );
}
TypeaheadRowContent.displayName = 'RowContent';

/**
 * Serves both sides; only the order in `RowLayout` tells left from right.
 */
export function TypeaheadRowAccessory({ className, ...others }: PartProps) {
  return (
    <div
      {...others}
      className={joinClasses('tvm-Typeahead-row-accessory', styles.rowAccessory, className)}
    />
  );
}
TypeaheadRowAccessory.displayName = 'RowAccessory';
