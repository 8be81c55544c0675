import type { ReactNode } from 'react';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';

interface PlayerButtonProps extends Omit<IconButtonProps, 'variant' | 'children' | 'aria-label'> {
  label: string;
  icon: Glyph;
  /** What else the bubble says, in place of the label. */
  hint?: ReactNode;
  isOn?: boolean;
}

/** A control of the player: an icon that says what it does when the pointer rests on it. */
export function PlayerButton({ label, icon, hint, isOn, ...others }: PlayerButtonProps) {
  return (
    <Tooltip title={hint ?? label} ariaDescription="">
      <IconButton
        {...others}
        variant={isOn ? 'opacity' : 'borderless'}
        size="small"
        iconSize={18}
        aria-label={label}
      >
        <UIIcon src={icon} />
      </IconButton>
    </Tooltip>
  );
}
