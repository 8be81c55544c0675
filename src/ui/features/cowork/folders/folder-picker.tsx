/*
 * Keeps the chosen path and shares it between the tree, the sharing check and the naming dialog. A
 * choice in the tree starts the check, and `canSelect` then rules both the button and the Enter
 * key before the path goes to `onSelectFolder`. The root is read here first, and its result
 * decides whether the body shows the tree, a failure or a spinner. A new folder goes into the
 * chosen one, or into the root if there is none, and becomes the choice itself.
 */
import { FolderPlus } from 'lucide-react';
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { folderNameOf } from '../page/folder-name.ts';
import * as styles from './folder-picker.css.ts';
import { FolderTree } from './folder-tree.tsx';
import { NewFolderDialog } from './new-folder-dialog.tsx';
import { SharedFolderWarning } from './shared-folder-warning.tsx';
import { useFolderChildren } from './use-folder-children.ts';
import { useFolderSharingStatus } from './use-folder-sharing-status.ts';

export interface FolderPickerProps {
  initialPath?: string | undefined;
  /** The empty path is the root. */
  onSelectFolder: (path: string) => void;
  onCancel: () => void;
}

/**
 * Made once, outside the component, so that it stays the same component type from render to
 * render.
 */
const NewFolder = createGlyph(FolderPlus);

/** A dialog with the tree of the user's cloud folders, to choose the one in which an agent is to work. */
export function FolderPicker({ initialPath, onSelectFolder, onCancel }: FolderPickerProps) {
  const { t } = useTranslation();
  // An empty initial path means that nothing is chosen yet, while a click on the root later sets
  // the empty path as a real choice. That is why the code below compares with `undefined` and
  // doesn't test for truth.
  const [selected, setSelected] = useState(initialPath || undefined);
  /** The folder down to which the tree is opened. */
  const [revealed, setRevealed] = useState(selected);
  const [isNaming, setIsNaming] = useState(false);
  const root = useFolderChildren('');
  const sharing = useFolderSharingStatus(selected);
  // The root passes, being an empty string and not `undefined`. A check holds the choice back just
  // while it runs, whatever it then finds.
  const canSelect = selected !== undefined && sharing.status !== 'checking';
  // The tree calls this directly on Enter, where no disabled button stands in the way, so the
  // condition is tested here too.
  const select = () => {
    if (canSelect) onSelectFolder(selected);
  };

  return (
    <>
      <Modal open onRequestClose={onCancel} isCentered width={440} className={styles.picker}>
        <header className={styles.head}>
          <Modal.Title size="small">{t('cowork_select_a_folder')}</Modal.Title>
          <div className={styles.selected}>
            {selected !== undefined && (
              <>
                {t('cowork_selected_label')}{' '}
                <span className={styles.path}>{selected || t('cowork_havlund_root')}</span>
              </>
            )}
          </div>
        </header>
        <div className={styles.body}>
          {root.data ? (
            <FolderTree
              hasFolders={root.data.length > 0}
              revealedPath={revealed}
              selectedPath={selected}
              onSelect={setSelected}
              onConfirm={select}
            />
          ) : root.isError ? (
            <div className={styles.failure} role="alert">
              {t('cowork_failed_to_load_folders')}
            </div>
          ) : (
            <div className={styles.waiting} role="status">
              <Spinner size="small" aria-hidden />
              {t('cowork_loading_folders')}
            </div>
          )}
        </div>
        <div className={styles.notice}>
          <SharedFolderWarning sharing={sharing} folderName={folderNameOf(selected ?? '', t)} />
        </div>
        <footer className={styles.foot}>
          {root.data && (
            <Button
              variant="borderless"
              withIconStart={<UIIcon src={NewFolder} />}
              className={styles.newFolder}
              onClick={() => setIsNaming(true)}
            >
              {t('cowork_new_folder')}
            </Button>
          )}
          <span className={styles.spring} />
          <Button variant="opacity" onClick={onCancel}>
            {t('cancel')}
          </Button>
          {root.data && (
            <Button variant="primary" disabled={!canSelect} onClick={select}>
              {t('cowork_select_folder')}
            </Button>
          )}
        </footer>
      </Modal>
      {isNaming && (
        <NewFolderDialog
          parentPath={selected ?? ''}
          onRequestClose={() => setIsNaming(false)}
          onFolderCreated={(path) => {
            // Both are set, since a choice alone doesn't open the tree. For '/Harbor/Buoy/Mast'
            // the reveal opens the root, Harbor and Buoy, so that the row of Mast can be there to
            // show as chosen.
            setSelected(path);
            setRevealed(path);
            setIsNaming(false);
          }}
        />
      )}
    </>
  );
}
