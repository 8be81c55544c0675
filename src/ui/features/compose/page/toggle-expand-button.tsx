import { PanelLeftClose, PanelLeftOpen } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { collapseButtonClickEvent } from '#ui/page/compose-analytics/compose-events.ts';

const glyphs = { expand: createGlyph(PanelLeftOpen), collapse: createGlyph(PanelLeftClose) };

export interface ToggleExpandButtonProps {
  /** What a click does. */
  variant: 'expand' | 'collapse';
  setExpanded: (isExpanded: boolean) => void;
  logComposeEvent: LogComposeEvent;
}

/** Puts a pane away, so that the one beside it has all the room, or brings it back. */
export function ToggleExpandButton({
  variant,
  setExpanded,
  logComposeEvent,
}: ToggleExpandButtonProps) {
  const { t } = useTranslation();
  return (
    <Tooltip title={t(variant)}>
      <IconButton
        variant="borderless"
        iconSize={18}
        aria-label={t(variant)}
        // The button that was pressed has gone with its pane.
        autoFocus={variant === 'expand'}
        onClick={() => {
          setExpanded(variant === 'expand');
          logComposeEvent(collapseButtonClickEvent({ actionType: variant }));
        }}
      >
        <UIIcon src={glyphs[variant]} />
      </IconButton>
    </Tooltip>
  );
}
