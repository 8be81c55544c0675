/*
 * Draws two buttons side by side in one inline span: the first runs onClick, the second opens a
 * menu. Menu.Wrapper hands its child function the props that tie the second button to
 * Menu.Content, and the rows come from renderMenu, called while that function runs. Variant and
 * size go to both buttons, so the pair looks like one control.
 */
import type { MouseEvent, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { ChevronDown } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Menu } from '../menu/menu.ts';
import { Button } from './button.tsx';
import { buttonMarkers } from './button-markers.ts';
import type { ButtonSize, ButtonVariant } from './button-types.ts';
import * as styles from './split-button.css.ts';

export interface SplitButtonProps {
  /** The main part can't be used; the menu can. */
  disabled?: boolean;
  variant?: ButtonVariant;
  size?: ButtonSize;
  onClick?: (event: MouseEvent<HTMLElement>) => void;
  /** The rows of the menu. */
  renderMenu: () => ReactNode;
  /** Names the part that opens the menu. */
  menuLabel: string;
  className?: string;
  children?: ReactNode;
}

/** A button with its most frequent action at hand and the others in a menu. */
export function SplitButton({
  disabled = false,
  variant = 'outline',
  size = 'medium',
  onClick,
  renderMenu,
  menuLabel,
  className,
  children,
}: SplitButtonProps) {
  // The disabled flag goes to the first button alone, which keeps the menu usable. On the second,
  // the trigger props are spread first, so the props written after them win over those of the same
  // name. The menu label names both the trigger, which shows just an icon, and the menu's content.
  return (
    <span
      className={joinClasses('tvm-SplitButton', styles.splitButton, className)}
      {...{ [buttonMarkers.splitButton]: true }}
    >
      <Button
        variant={variant}
        size={size}
        disabled={disabled}
        onClick={onClick}
        _hasCollapsedMargins
        className={styles.main}
      >
        {children}
      </Button>
      <Menu.Wrapper>
        {({ getTriggerProps, getContentProps }) => (
          <>
            <Button
              {...getTriggerProps()}
              variant={variant}
              size={size}
              _hasSquaredSize
              aria-label={menuLabel}
              className={styles.menuPart}
            >
              <UIIcon src={ChevronDown} size="small" />
            </Button>
            <Menu.Content {...getContentProps({ 'aria-label': menuLabel })} placement="bottom-end">
              <Menu.Segment>{renderMenu()}</Menu.Segment>
            </Menu.Content>
          </>
        )}
      </Menu.Wrapper>
    </span>
  );
}
SplitButton.displayName = 'SplitButton';
