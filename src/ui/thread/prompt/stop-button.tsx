import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Stop } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';

/** Ends the answer that is on its way. Takes the place of `SendButton` until then. */
export function StopButton({ onStop }: { onStop: () => void }) {
  const { t } = useTranslation();
  return (
    <IconButton
      variant="filled"
      shape="circular"
      aria-label={t('cowork_stop_turn_label')}
      onClick={onStop}
    >
      <UIIcon src={Stop} width={12} height={12} fill="currentColor" />
    </IconButton>
  );
}
