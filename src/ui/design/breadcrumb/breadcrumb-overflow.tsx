/*
 * Puts the hidden links behind an icon button that opens a menu. The items are built from the
 * props that the measuring copies reported, not from the link elements themselves. Each item hands
 * its href to the menu as its value: a function is called on selection, while a string makes the
 * item an anchor that the browser follows. Drag handlers come from the owner as factories, which
 * receive the functions that open and close this menu.
 */
import { Ellipsis } from 'lucide-react';
import { type DragEvent, useContext } from 'react';
import { IconButton } from '../button/icon-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { createGlyph } from '../icons/glyph.tsx';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Menu } from '../menu/menu.ts';
import * as styles from './breadcrumb.css.ts';
import { BreadcrumbContext } from './breadcrumb-context.ts';
import { type BreadcrumbLinkProps, useDragOver } from './breadcrumb-link.tsx';
import { dividers } from './breadcrumb-size.ts';

const More = createGlyph(Ellipsis);

/**
 * The factory runs during rendering and only what it returns runs on the event, so it must not
 * open or close the menu itself. `(open) => open` is enough to open the menu.
 */
type CreateDragHandler = (openOrClose: () => void) => (event: DragEvent<HTMLElement>) => void;

/**
 * Drag handlers for the menu of hidden links. Those for entering and being over get the function
 * that opens the menu, those for leaving the one that closes it.
 */
export interface OverflowEventHandlers {
  /**
   * The trigger handlers sit on the button, the content handlers on the opened menu.
   */
  onDragOverTrigger?: CreateDragHandler;
  onDragEnterTrigger?: CreateDragHandler;
  onDragLeaveTrigger?: CreateDragHandler;
  onDragOverContent?: CreateDragHandler;
  onDragEnterContent?: CreateDragHandler;
  onDragLeaveContent?: CreateDragHandler;
}

export interface BreadcrumbOverflowProps {
  /** The hidden links in the order of the path. */
  links: readonly { key: string; linkProps: BreadcrumbLinkProps }[];
  eventHandlers?: OverflowEventHandlers | undefined;
}

/** The links that the line has no room for, behind a button. */
export function BreadcrumbOverflow({ links, eventHandlers = {} }: BreadcrumbOverflowProps) {
  const { size, typography, overflowTriggerProps } = useContext(BreadcrumbContext);
  return (
    <Menu.Wrapper
      className={joinClasses('tvm-Breadcrumb-overflow', styles.overflow)}
      shouldPropagateClickOutsideMouseEvents
      onSelection={(value, event) => {
        // A string needs nothing here, as the item is then an anchor; without an href nothing
        // happens.
        if (typeof value === 'function') value(event);
      }}
    >
      {({ getTriggerProps, getContentProps, openMenu, closeMenu }) => {
        // The wrappers drop their arguments, so the drag event doesn't reach openMenu or closeMenu
        // when a factory returns one of them as the handler.
        const open = () => openMenu();
        const close = () => closeMenu();
        // Order matters in the props of the button: a drag handler made here replaces one of the
        // same name in overflowTriggerProps, and variant, size and className come after the spread
        // and win. The owner's class is therefore joined in again by hand.
        return (
          <>
            <IconButton
              {...getTriggerProps({
                ...overflowTriggerProps,
                ...dragHandlers({
                  onDragOver: eventHandlers.onDragOverTrigger?.(open),
                  onDragEnter: eventHandlers.onDragEnterTrigger?.(open),
                  onDragLeave: eventHandlers.onDragLeaveTrigger?.(close),
                }),
              })}
              variant="transparent"
              size={typography === 'title' ? 'medium' : 'small'}
              className={joinClasses(
                'tvm-Breadcrumb-overflow-button',
                overflowTriggerProps.className,
              )}
            >
              <UIIcon src={More} height={dividers[size].icon} />
            </IconButton>
            <Menu.Content
              {...getContentProps(
                dragHandlers({
                  onDragOver: eventHandlers.onDragOverContent?.(open),
                  onDragEnter: eventHandlers.onDragEnterContent?.(open),
                  onDragLeave: eventHandlers.onDragLeaveContent?.(close),
                }),
              )}
            >
              <Menu.Segment>
                {links.map(({ key, linkProps }) => (
                  <OverflowItem key={key} {...linkProps} />
                ))}
              </Menu.Segment>
            </Menu.Content>
          </>
        );
      }}
    </Menu.Wrapper>
  );
}

/**
 * Only the props named here reach the menu; a link's className and left icon, for example, are
 * left out. The id is the link's own, since updateSegment has put it back in place of the copy's.
 */
function OverflowItem({
  id,
  href,
  onClick,
  onDrop,
  onDragEnter,
  onDragOver,
  onDragLeave,
  withMenuItemIcon,
  children,
  'aria-label': label,
}: BreadcrumbLinkProps) {
  // An item keeps its own drag state but calls the same handlers as the link would on the line, so
  // a hidden place takes drops as well.
  const { isDraggedOver, dragHandlers: ownDragHandlers } = useDragOver({
    onDrop,
    onDragEnter,
    onDragOver,
    onDragLeave,
  });
  return (
    <Menu.ActionItem
      // The menu leaves the keys of a link to the browser, which does nothing without an address.
      {...(typeof href === 'string' && { tagName: 'a', href })}
      {...ownDragHandlers}
      {...(onClick && { onClick })}
      role="menuitem"
      id={id}
      aria-label={label}
      value={href}
      withLeftAccessory={withMenuItemIcon}
      className={joinClasses(
        isDraggedOver && 'tvm-Breadcrumb-overlfow-item--dragged-over',
        isDraggedOver && styles.draggedOverItem,
      )}
    >
      {children}
    </Menu.ActionItem>
  );
}

/** Only the handlers that are there, so that they replace no others. */
function dragHandlers(
  handlers: Record<string, ((event: DragEvent<HTMLElement>) => void) | undefined>,
) {
  // A key with the value undefined would still overwrite in a spread. `{ onDragOver: undefined,
  // onDragEnter: f }` becomes `{ onDragEnter: f }`.
  return Object.fromEntries(Object.entries(handlers).filter(([, handler]) => handler));
}
