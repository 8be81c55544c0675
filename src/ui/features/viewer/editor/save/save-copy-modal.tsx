/*
 * Lets the user pick a name and a folder and hands the resulting path to onSave; the copy itself
 * is written elsewhere. The folder in state is both the place to save to and part of the query
 * key, so opening a folder also loads its subfolders. Typed names pass through toFileName before
 * they enter a path, and the name of the copy then gets the ending of the original if it lacks it.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useIntl } from 'react-intl';
import { getp } from '#mesh/services.ts';
import { fileNameWithoutExtension } from '#runtime/text/file-name.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { callForWholeTeam, listEntries } from '#ui/page/folders/folders.ts';
import { ViewerUserAction as Action } from '../../logging/user-actions.ts';
import { viewerQueryClient } from '../../queries/viewer-query.ts';
import * as styles from '../editor.css.ts';

interface SaveCopyModalProps {
  fileName: string;
  /** The folder of the original; "" for the top. */
  folder: string;
  log: (action: Action, fields?: Readonly<Record<string, unknown>>) => void;
  onSave: (path: string) => void;
  onCancel: () => void;
}

/** Asks for the name and the folder of a new file. */
export function SaveCopyModal(props: SaveCopyModalProps) {
  const { fileName, folder: first, log, onSave, onCancel } = props;
  const intl = useIntl();
  // The proposal is made once, on the first render, so later renders don't overwrite what was
  // typed.
  const [name, setName] = useState(() => nameOfCopy(fileName));
  // Held without a slash at its end, since one is added when paths are joined: "/Work" gives
  // "/Work/Talk.mp4", and "" gives "/Talk.mp4".
  const [folder, setFolder] = useState(first);
  const [newFolder, setNewFolder] = useState('');
  const [hasFailed, setHasFailed] = useState(false);
  // Until a folder has loaded, the list is empty, but the button that leads up still shows because
  // it depends on the folder alone.
  const { data: folders = [], refetch } = useQuery(
    {
      queryKey: ['custom', 'folders', folder],
      // Keeps the paths of folders only: for a file, or a folder without a display path, the empty
      // array makes flatMap drop the entry.
      queryFn: async () =>
        (await listEntries(folder)).flatMap((entry) =>
          entry['.tag'] === 'folder' && entry.path_display ? entry.path_display : [],
        ),
      staleTime: 0,
    },
    viewerQueryClient,
  );
  // Creates the folder inside the open one. The button is disabled while the cleaned name is
  // empty, so the path doesn't end in a slash.
  const createFolder = async () => {
    const path = `${folder}/${toFileName(newFolder)}`;
    log(Action.EditVideoNewFolderConfirm);
    try {
      // Inside the try, so that a failure here also leads to the message below the list.
      const where = await callForWholeTeam();
      await getp('hvk-api').callApiV2('filesCreateFolderV2', { path }, ...where);
      log(Action.EditVideoNewFolderSuccess);
      setNewFolder('');
      setHasFailed(false);
      // Opens the new folder, which changes the query key and makes it the place to save to.
      setFolder(path);
    } catch (error) {
      log(Action.EditVideoNewFolderFailure, {
        error: error instanceof Error ? error.name : 'unknown',
      });
      // The typed name and the open folder stay as they are for another try, and the list is
      // loaded anew to show what is there now.
      setHasFailed(true);
      void refetch();
    }
  };
  const text = (id: string, defaultMessage: string) => intl.formatMessage({ id, defaultMessage });
  return (
    <Modal open isCentered width="standard" onRequestClose={onCancel}>
      <Modal.Header>
        <Modal.Title size="small">{text('PAYmUy', 'Save a copy')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <TextInput.Container>
          <TextInput.Input
            aria-label={text('A2npVi', 'Name')}
            value={name}
            onChange={(event) => setName(event.target.value)}
          />
        </TextInput.Container>
        <ul className={styles.folders} aria-label={folder || '/'}>
          {folder && (
            <li>
              <Button
                variant="borderless"
                className={styles.folder}
                onClick={() => setFolder(folder.slice(0, folder.lastIndexOf('/')))}
              >
                ← {folder}
              </Button>
            </li>
          )}
          {folders.map((path) => (
            <li key={path}>
              <Button
                variant="borderless"
                className={styles.folder}
                onClick={() => setFolder(path)}
              >
                {path.slice(path.lastIndexOf('/') + 1)}
              </Button>
            </li>
          ))}
        </ul>
        <div className={styles.folderTools}>
          <TextInput.Container>
            <TextInput.Input
              aria-label={text('new_folder', 'New folder')}
              placeholder={text('new_folder', 'New folder')}
              value={newFolder}
              onFocus={() => log(Action.EditVideoNewFolderAttempt)}
              onChange={(event) => setNewFolder(event.target.value)}
            />
          </TextInput.Container>
          <Button variant="opacity" disabled={!toFileName(newFolder)} onClick={createFolder}>
            {text('create_folder', 'Create')}
          </Button>
        </div>
        {hasFailed && (
          <p role="alert">{text('folder_failed', 'The folder couldn’t be created.')}</p>
        )}
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" onClick={onCancel}>
          {text('EC7glm', 'Cancel')}
        </Button>
        <Button
          variant="primary"
          disabled={!toFileName(name)}
          onClick={() => onSave(`${folder}/${withEndingOf(fileName, toFileName(name))}`)}
        >
          {text('XyKAut', 'Save')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

/** A date such as "3/1" would lead into other folders. */
function toFileName(name: string): string {
  // " Tour 3/1 " becomes "Tour 3-1". A name of mere spaces becomes empty, which is what disables
  // the buttons.
  return name.trim().replaceAll('/', '-');
}

/** Without the ending of the original, no program would know the copy as a recording. */
function withEndingOf(original: string, name: string): string {
  // Cut by length, so the dot and the case are kept: "Talk.MP4" gives ".MP4".
  const ending = original.slice(fileNameWithoutExtension(original).length);
  // Compared without regard to case, so "Short.mp4" stays as it is beside "Talk.MP4", while
  // "Version 1.2" becomes "Version 1.2.MP4". If the original has no ending, the name is left
  // alone.
  return name.toLowerCase().endsWith(ending.toLowerCase()) ? name : name + ending;
}

/** "Talk.mp4" becomes "Talk (edited).mp4". */
function nameOfCopy(name: string): string {
  const start = fileNameWithoutExtension(name);
  // The rest of the name is taken from where the start ends, so it still has its dot.
  return `${start} (edited)${name.slice(start.length)}`;
}
