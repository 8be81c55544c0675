/*
 * Shows a button for the folder of the open session, with its data and its click handler both
 * taken from useOpenSession. While no session is open, it shows nothing.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useOpenSession } from '../page/open-session.ts';
import * as styles from './prompt.css.ts';

/** Opens the folder of the session in the user's browser. One that was made for it has no name to show. */
export function SessionFolderButton() {
  const { t } = useTranslation();
  const openSession = useOpenSession();
  if (!openSession) return null;
  const { session, folderName, openFolder, isEmbedded } = openSession;
  const label = t('cowork_open_folder_label', { folderName });
  // Only a temporary folder outside of an embedded page is reduced to the icon, with folderName in
  // the tooltip. An embedded page shows the name even of a temporary one. Both forms have the same
  // aria-label, so they sound alike to a screen reader.
  return session.isTemporaryRoot && !isEmbedded ? (
    <Tooltip title={folderName} ariaDescription="">
      <IconButton variant="borderless" iconSize={18} aria-label={label} onClick={openFolder}>
        <UIIcon src={Folder} />
      </IconButton>
    </Tooltip>
  ) : (
    <Tooltip title={label}>
      <Button
        variant="borderless"
        iconSize={16}
        withIconStart={<UIIcon src={Folder} />}
        aria-label={label}
        className={styles.pick}
        onClick={openFolder}
      >
        <span className={styles.name}>{folderName}</span>
      </Button>
    </Tooltip>
  );
}
