import { type MouseEvent, type ReactNode, type SyntheticEvent, useRef } from 'react';
import { useMatch, useNavigate } from 'react-router';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Text, type TextProps } from '#ui/design/text/text.tsx';
import { Truncate } from '#ui/design/truncate/truncate.tsx';
import * as styles from './global-navigation.css.ts';

export interface SubNavButtonProps {
  title: string;
  /** The page that the row opens. Without it only `onClick` runs. */
  to?: string;
  onClick?: (event: MouseEvent) => void;
  accessoryIcon?: ReactNode;
  /**
   * After the button, in the same row: a menu in the class `rowMenu`, which shows while the row is
   * hovered or has the keyboard, or a sign in the class `rowSign`, which gives way to it
   * (`global-navigation.css.ts`).
   */
  rightSide?: ReactNode;
  /** A right click anywhere on the row, or the key for it. */
  onContextMenu?: (event: SyntheticEvent) => void;
  /** Whether the row shows as open, whatever the address says. */
  isActiveOverride?: boolean;
  isBold?: boolean;
  /** Whether the row can be the page that is open. */
  isSelectable?: boolean;
  navTab?: string;
  noContentMargin?: boolean;
  textColor?: TextProps['color'];
  textSize?: TextProps['size'];
  fitContent?: boolean;
  /** The title can't be read, and a click does nothing. */
  isTitleBlurred?: boolean;
}

/** A smaller row below those of the navigation: a chat, a stack, the head of a block. */
export function SubNavButton({
  title,
  to = '#',
  onClick,
  accessoryIcon,
  rightSide,
  onContextMenu,
  isActiveOverride,
  isBold = false,
  isSelectable = true,
  navTab = 'subNavButton',
  noContentMargin = false,
  textColor = 'inherit',
  textSize = 'small',
  fitContent = false,
  isTitleBlurred = false,
}: SubNavButtonProps) {
  const navigate = useNavigate();
  const isOpen = useMatch(to) !== null;
  const isActive = isActiveOverride ?? (isSelectable && isOpen);
  const rowRef = useRef<HTMLLIElement>(null);
  const tooltip = isTitleBlurred
    ? undefined
    : {
        tooltipControlProps: {
          // Beside the title it would lie over the menu.
          triggerRef: rowRef,
          placement: 'right' as const,
          openDelay: 500,
          isPortaled: true,
        },
      };
  return (
    <li ref={rowRef} className={styles.globalNavListItem} onContextMenu={onContextMenu}>
      <StylelessButton
        data-testid={`NavTab-${navTab}`}
        aria-current={isActive ? 'page' : undefined}
        aria-disabled={isTitleBlurred || undefined}
        className={joinClasses(
          styles.globalNavLinkItem,
          styles.subRow,
          noContentMargin && styles.increasedVerticalPadding,
          fitContent && styles.fitContent,
        )}
        onKeyDown={(event) => {
          const isMenuKey = event.key === 'ContextMenu' || (event.key === 'F10' && event.shiftKey);
          if (isMenuKey) onContextMenu?.(event);
        }}
        onClick={(event) => {
          if (isTitleBlurred) return;
          onClick?.(event);
          if (to !== '#' && !event.defaultPrevented) void navigate(to);
        }}
      >
        {accessoryIcon}
        <Text
          color={textColor}
          size={textSize}
          isBold={isBold}
          className={joinClasses(
            redactRecordingClassName,
            !noContentMargin && styles.globalNavLinkItemContent,
            isTitleBlurred && styles.blurred,
          )}
        >
          <Truncate {...tooltip}>{title}</Truncate>
        </Text>
      </StylelessButton>
      {rightSide}
    </li>
  );
}
