/*
 * Shows a tooltip beside the share field which explains that several addresses can be pasted
 * together. The parent decides when it is due, and the stored settings decide whether it was
 * acknowledged before. Pressing the button writes that to the settings, which closes it for good.
 */
import type { RefObject } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { TooltipControl } from '#ui/design/tooltip/tooltip-control.tsx';
import { TooltipActions, TooltipText, TooltipTitle } from '#ui/design/tooltip/tooltip-parts.tsx';
import { setSetting, useSettings } from '#ui/page/settings/settings-store.ts';

/**
 * The key under which the acknowledgement is stored, so changing it would show the hint again to
 * those who dismissed it.
 */
const hintId = 'paste_emails_to_share';

export interface PasteHintProps {
  anchorRef: RefObject<HTMLElement | null>;
  /** True when the user types one address after the other. */
  isDue: boolean;
}

/** Tells that a whole list of addresses can be pasted, until the user knows. */
export function PasteHint({ anchorRef, isDue }: PasteHintProps) {
  const { t } = useTranslation();
  const { settings } = useSettings('dismissedTooltips');
  // Stays undefined until settings are there, and the tooltip waits for them so it won't flash up
  // for somebody who dismissed it. The button spreads this map into the new value, which keeps the
  // other dismissed tooltips.
  const seen = settings?.dismissedTooltips;
  return (
    <TooltipControl
      open={isDue && settings !== null && !seen?.[hintId]}
      triggerRef={anchorRef}
      variant="rich"
      placement="right"
      offsetDistance={24}
      maxWidth={260}
      isPortaled
      shouldDisablePointerEvents={false}
    >
      <TooltipTitle size="small">{t('sharing_typeahead_paste_hint_title')}</TooltipTitle>
      <TooltipText size="small">{t('sharing_typeahead_paste_hint_body')}</TooltipText>
      <TooltipActions>
        <Button
          variant="primary"
          onClick={() => void setSetting('dismissedTooltips', { ...seen, [hintId]: true })}
        >
          {t('acknowledge_button_cta')}
        </Button>
      </TooltipActions>
    </TooltipControl>
  );
}
