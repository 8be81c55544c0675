/*
 * Draws the button that names the chosen folder, or invites the user to choose one, and leaves the
 * choosing to its caller.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { folderNameOf } from '../page/folder-name.ts';
import * as styles from '../prompt/prompt.css.ts';

export interface FolderButtonProps {
  /** Undefined when the session is to get a new one. */
  folder: string | undefined;
  onClick: () => void;
}

/** Where the agent is going to work. */
export function FolderButton({ folder, onClick }: FolderButtonProps) {
  const { t } = useTranslation();
  // Used twice: as the visible text, and at the end of the aria-label, which screen readers read
  // in place of the content.
  const name = folder === undefined ? t('cowork_work_in_folder') : folderNameOf(folder, t);
  return (
    <Button
      variant="borderless"
      iconSize={16}
      withIconStart={<UIIcon src={Folder} />}
      aria-label={`${t('cowork_select_folder_label')}, ${name}`}
      className={styles.pick}
      onClick={onClick}
    >
      <span className={styles.name}>{name}</span>
    </Button>
  );
}
