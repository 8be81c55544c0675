import type { ReactNode } from 'react';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';

export interface ToolbarIconProps extends Omit<IconButtonProps, 'children' | 'aria-label'> {
  label: string;
  icon: Glyph;
  /** What the bubble says in place of the label, such as a shortcut beside it. */
  hint?: ReactNode;
  isOn?: boolean;
  placement?: 'top' | 'bottom';
}

/** A control that says what it does when the pointer rests on it. */
export function ToolbarIcon(props: ToolbarIconProps) {
  const { label, icon, hint, isOn = false, placement = 'top', ...others } = props;
  return (
    <Tooltip title={hint ?? label} placement={placement} ariaDescription="">
      <IconButton
        variant={isOn ? 'opacity' : 'borderless'}
        {...others}
        iconSize={18}
        aria-label={label}
      >
        <UIIcon src={icon} />
      </IconButton>
    </Tooltip>
  );
}
