/*
 * Puts an icon button into a tooltip that opens below it. One label serves as tooltip and as
 * accessible name, since the icon has no text. The ref is handed on to the button, as the session
 * sidebar needs for its toggle.
 */
import type { Ref } from 'react';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './cowork-page.css.ts';

export interface ToolButtonProps {
  ref?: Ref<HTMLButtonElement> | undefined;
  icon: Glyph;
  label: string;
  onClick: () => void;
}

/** In the heads of the page. */
export function ToolButton({ ref, icon, label, onClick }: ToolButtonProps) {
  return (
    <Tooltip title={label} placement="bottom">
      <IconButton
        ref={ref}
        variant="borderless"
        iconSize={18}
        aria-label={label}
        className={styles.tool}
        onClick={onClick}
      >
        <UIIcon src={icon} />
      </IconButton>
    </Tooltip>
  );
}
