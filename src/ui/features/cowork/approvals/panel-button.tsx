/*
 * Draws a small borderless icon button and gives its label as aria-label, since the picture has no
 * text of its own; disabled and onClick pass straight through.
 */
import { IconButton } from '#ui/design/button/icon-button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';

export interface PanelButtonProps {
  icon: Glyph;
  label: string;
  disabled?: boolean;
  onClick: () => void;
}

/** Beside the title of a question. */
export function PanelButton({ icon, label, ...others }: PanelButtonProps) {
  return (
    <IconButton variant="borderless" size="small" aria-label={label} {...others}>
      <UIIcon src={icon} />
    </IconButton>
  );
}
