/*
 * Draws the folder list of useLocalFolders as tiles with a checkbox state, followed by a button
 * that adds a folder. It keeps no state of its own: a click calls the folder's toggle, and the new
 * state comes back through the hook on a later render. A folder the user has added leaves the grid
 * when it is toggled, which is why the focus is handled here.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as tileStyles from '../frame/choice-tile.css.ts';
import { ChoiceTile } from '../frame/choice-tile.tsx';
import { FolderSign } from './folder-sign.tsx';
import * as styles from './steps.css.ts';
import { useLocalFolders } from './use-local-folders.ts';

/** The folders that can be searched, and the way to more of them. */
export function FolderGrid() {
  const { t } = useTranslation();
  const { folders, addFolder } = useLocalFolders();
  return (
    <div className={styles.pairs}>
      {folders.map(({ id, name, path, isOn, isOwn, toggle }) => (
        <ChoiceTile
          key={id}
          icon={<FolderSign isOn={isOn} />}
          name={name}
          detail={path}
          checked={isOn}
          onChange={({ currentTarget }) => {
            // The tile goes: the keyboard stays among the folders.
            if (isOwn) currentTarget.closest('div')?.querySelector('button')?.focus();
            // This comes after the focus call, so the focus moves while the tile is still in the
            // page.
            void toggle();
          }}
        />
      ))}
      <StylelessButton
        className={joinClasses(tileStyles.tile, tileStyles.quiet, styles.wide)}
        onClick={() => void addFolder()}
      >
        <UIIcon src={Plus} width={18} height={18} />
        {t('desktop_onboarding_add_folder_btn_text')}
      </StylelessButton>
    </div>
  );
}
