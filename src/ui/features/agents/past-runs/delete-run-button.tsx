/*
 * Draws the bin button of a past run and leaves the deleting to its owner, which also tells when
 * one is under way.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';

export interface DeleteRunButtonProps {
  /** What the run is called. */
  run: string;
  /**
   * Disables the button, so that a second click can't ask again meanwhile.
   */
  isDeleting: boolean;
  onDelete: () => void;
}

export function DeleteRunButton({ run, isDeleting, onDelete }: DeleteRunButtonProps) {
  const { t } = useTranslation();
  // Names the button for screen readers as well, as an icon has no words. It is the same in each
  // row, so the run's name is added as the description.
  const label = t('agent_run_delete_run');
  return (
    <Tooltip title={label} ariaDescription={run}>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={label}
        disabled={isDeleting}
        onClick={onDelete}
      >
        <UIIcon src={Trash} />
      </IconButton>
    </Tooltip>
  );
}
