/*
 * Draws an icon button whose label is both its tooltip and its accessible name, as the icon has no
 * words.
 */
import { IconButton } from '#ui/design/button/icon-button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './answer-actions.css.ts';

export interface MessageActionProps {
  icon: Glyph;
  label: string;
  /**
   * Leave it out for plain actions: undefined omits `aria-pressed`, while false presents a toggle
   * that is off.
   */
  isPressed?: boolean;
  onClick: () => void;
}

/** What can be done with a message. */
export function MessageAction({ icon, label, isPressed, onClick }: MessageActionProps) {
  return (
    // The next questions lie below it, to be clicked.
    <Tooltip title={label} placement="bottom" shouldDisablePointerEvents>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={label}
        aria-pressed={isPressed}
        className={isPressed ? styles.chosen : styles.quiet}
        onClick={onClick}
      >
        <UIIcon src={icon} size="small" />
      </IconButton>
    </Tooltip>
  );
}
