import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';

export interface ToolbarIconProps extends Pick<IconButtonProps, 'disabled' | 'variant'> {
  label: string;
  icon: Glyph;
  onClick: () => void;
  placement?: 'top' | 'bottom';
}

/** A control that says what it does when the pointer rests on it. */
export function ToolbarIcon({ label, icon, placement = 'top', ...others }: ToolbarIconProps) {
  return (
    <Tooltip title={label} placement={placement} ariaDescription="">
      <IconButton variant="transparent" {...others} iconSize={18} aria-label={label}>
        <UIIcon src={icon} />
      </IconButton>
    </Tooltip>
  );
}
