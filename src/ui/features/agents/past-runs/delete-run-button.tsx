import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';

export interface DeleteRunButtonProps {
  isDeleting: boolean;
  onDelete: () => void;
}

export function DeleteRunButton({ isDeleting, onDelete }: DeleteRunButtonProps) {
  const { t } = useTranslation();
  const label = t('agent_run_delete_run');
  return (
    <Tooltip title={label}>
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
