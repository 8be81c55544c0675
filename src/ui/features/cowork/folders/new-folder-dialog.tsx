/*
 * Asks for a name and creates the folder under `parentPath`. The name is checked on each render,
 * and the result drives the message, the button and the guard in `create`. After a success the
 * known folder lists are dropped first, and then the new path is reported if the dialog is still
 * there. After a failure the dialog stays with the name in it, ready for another try.
 */
import { type FormEvent, useId, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Button } from '#ui/design/button/button.tsx';
import { FormHelperText } from '#ui/design/form/form-helper-text.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { noteFailure } from '../page/report.ts';
import { useForgetFolders } from './use-folder-children.ts';

export interface NewFolderDialogProps {
  /** The empty path is the root. */
  parentPath: string;
  onRequestClose: () => void;
  /** Not called once the dialog is closed. */
  onFolderCreated: (path: string) => void;
}

/** Names a folder and makes it. */
export function NewFolderDialog({
  parentPath,
  onRequestClose,
  onFolderCreated,
}: NewFolderDialogProps) {
  const { t } = useTranslation();
  const fieldId = useId();
  const [name, setName] = useState('');
  const [isCreating, setIsCreating] = useState(false);
  const [hasFailed, setHasFailed] = useState(false);
  // Read after the request, when the dialog may have been closed; a plain value would be that of
  // the render in which the form was sent.
  const isOpen = useIsShown();
  const forgetFolders = useForgetFolders();
  // The trimmed name is both checked and sent, so ' Mast ' makes 'Mast'.
  const trimmed = name.trim();
  // A slash would make a path of the name. An empty name passes here, so it disables the button
  // without showing a message.
  const isValid = !/[/\\]/.test(trimmed);
  const problem = isValid
    ? hasFailed && t('cowork_failed_to_create_folder')
    : t('cowork_folder_name_no_slashes');

  async function create(event: FormEvent) {
    // Otherwise the browser would submit the form and load a page.
    event.preventDefault();
    if (!trimmed || !isValid || isCreating) return;
    setIsCreating(true);
    setHasFailed(false);
    try {
      // The root's empty path gives '/Mast', and '/Harbor' gives '/Harbor/Mast'. What is reported
      // is the path the service returns, not the one sent.
      const { path } = await getp('cowork-agent').folderCreate(`${parentPath}/${trimmed}`);
      // Comes before the test below, because the folder exists even if the dialog is closed and
      // the tree has to show it.
      forgetFolders();
      if (isOpen.current) onFolderCreated(path);
    } catch (error) {
      noteFailure('Failed to create folder', error);
      setHasFailed(true);
      // Reset just after a failure: on success the button stays locked until the parent takes the
      // dialog away.
      setIsCreating(false);
    }
  }

  return (
    <Modal open onRequestClose={onRequestClose} isCentered width="small">
      <form onSubmit={create}>
        <Modal.Header>
          <Modal.Title size="small">{t('cowork_new_folder')}</Modal.Title>
        </Modal.Header>
        <Modal.Body>
          <FormLabel htmlFor={fieldId}>{t('cowork_folder_name')}</FormLabel>
          <TextInput.Container isInvalid={Boolean(problem)}>
            <TextInput.Input
              id={fieldId}
              autoFocus
              placeholder={t('cowork_folder_name')}
              value={name}
              onChange={({ currentTarget }) => {
                setName(currentTarget.value);
                // The message was about the earlier name.
                setHasFailed(false);
              }}
            />
          </TextInput.Container>
          {problem && (
            <FormHelperText variant="alert" role="alert">
              {problem}
            </FormHelperText>
          )}
          <FormHelperText>
            {t('cowork_will_be_created_in', { path: parentPath || t('cowork_havlund_root') })}
          </FormHelperText>
        </Modal.Body>
        <Modal.Footer>
          <Button variant="opacity" onClick={onRequestClose}>
            {t('cancel')}
          </Button>
          <Button
            type="submit"
            variant="primary"
            disabled={!trimmed || !isValid || isCreating}
            isLoading={isCreating}
          >
            {t('cowork_create')}
          </Button>
        </Modal.Footer>
      </form>
    </Modal>
  );
}
