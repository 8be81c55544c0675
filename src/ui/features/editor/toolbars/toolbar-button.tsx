/*
 * Wraps an icon button in a tooltip and gives toolbars one look and behaviour. Preventing the
 * default of mousedown keeps the browser from moving focus to the button, so the editor keeps its
 * selection for the click that follows.
 */
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { KeyCombination } from '#ui/page/key-combination.tsx';
import * as styles from './toolbars.css.ts';

interface ToolbarButtonProps {
  glyph: Glyph;
  label: string;
  /** The keys as settings store them, such as "Control+B". */
  shortcut?: string | undefined;
  isActive?: boolean | undefined;
  disabled?: boolean;
  size?: 'small' | 'medium';
  /** The tooltip comes without waiting. */
  isQuick?: boolean;
  onClick: () => void;
}

/** Leaves the selection and the keyboard where they are. */
export function ToolbarButton({
  glyph,
  label,
  shortcut,
  isActive,
  disabled = false,
  size = 'small',
  isQuick = false,
  onClick,
}: ToolbarButtonProps) {
  // Only the tooltip shows the keys. The accessible name stays the bare label, so "Undo" is found
  // without its shortcut.
  const title = shortcut ? (
    <>
      {label} <KeyCombination accelerator={shortcut} />
    </>
  ) : (
    label
  );
  // An undefined isActive leaves aria-pressed out, so a plain action isn't announced as a toggle;
  // false announces one that is off.
  return (
    <Tooltip title={title} ariaDescription="" {...(isQuick && { openHoverDelay: 0 })}>
      <IconButton
        variant="borderless"
        size={size}
        iconSize={size === 'small' ? 16 : 18}
        aria-label={label}
        aria-pressed={isActive}
        disabled={disabled}
        className={joinClasses(isActive && styles.active)}
        onMouseDown={(event) => event.preventDefault()}
        onClick={onClick}
      >
        <UIIcon src={glyph} />
      </IconButton>
    </Tooltip>
  );
}
