/*
 * Offers saving as a copy or over the original, asks for what each way needs and runs the save.
 * Both dialogs end in the same save function, where a missing path means replacing. The save goes
 * on after the component is gone, so its outcome is split: isOpen decides whether the editor
 * itself reacts or a notice of the window tells of a failure.
 */
import { useState } from 'react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { PreviewActionContext } from '../../logging/action-context.ts';
import { useViewerErrorNotice } from '../../logging/use-viewer-error-notice.ts';
import { ViewerUserAction as Action } from '../../logging/user-actions.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import { PreviewType } from '../../state/preview-type.ts';
import { DialogKeys } from '../dialog-keys.tsx';
import type { WorkspaceProps } from '../editor-workspace.tsx';
import { SaveCopyModal } from './save-copy-modal.tsx';
import { SaveError, saveEdit, tellOfFailure } from './save-edit.tsx';
import { SaveErrorModal } from './save-error-modal.tsx';

/** Saves an edit, beside the original or in its place. */
export function SaveMenu(props: WorkspaceProps) {
  const { source, file, isReadOnly, willChangeCodec, history } = props;
  const { isSaving, setIsSaving, onReplaced, onSaved } = props;
  const intl = useIntl();
  const { logUserAction } = useFileViewerContext();
  const noteError = useViewerErrorNotice();
  const [dialog, setDialog] = useState<'copy' | 'replace'>();
  const [error, setError] = useState<SaveError>();
  // A ref, since save reads it after waiting, when a plain value from its render would be out of
  // date.
  const isOpen = useIsShown();
  const { trim } = history.currentState;
  // For a duration of 60, a trim from 0 to 60 is whole, and one from 5 to 60 isn't.
  const isWhole = trim.start === 0 && trim.end === props.duration;
  // A trim that leaves something out counts as an edit even with no undo states; with neither, the
  // Save button is disabled.
  const hasEdits = history.undoStates.length > 0 || !isWhole;
  const text = (id: string, defaultMessage: string) => intl.formatMessage({ id, defaultMessage });
  // Adds the context and the kind of recording to every action logged here and in SaveCopyModal,
  // which gets this function as a prop.
  const log = (action: Action, fields = {}) => {
    const fileType = source.isAudio ? PreviewType.Audio : PreviewType.Video;
    logUserAction(action, PreviewActionContext.VideoEditing, { fileType, ...fields });
  };
  const open = (next: 'copy' | 'replace') => () => {
    log(next === 'copy' ? Action.EditVideoSaveCopyClicked : Action.EditVideoReplaceOriginalClicked);
    setDialog(next);
  };
  // Closes the dialog first and marks the save as running, which disables the button against a
  // second one. Failures end here, so callers needn't wait for the promise or catch anything.
  const save = async (copyPath: string | undefined) => {
    setDialog(undefined);
    setIsSaving(true);
    const { fileId, url, name } = file;
    // The id is preferred; the url serves only for a file without one.
    const reference = fileId ? { file_id: fileId } : { url: url ?? '' };
    const edit = history.currentState;
    try {
      await saveEdit({ file: reference, fileName: name, edit, copyPath }, intl);
      // Called even when the editor has gone, because the file has changed for whatever else shows
      // it. A copy leaves the original as it was.
      if (copyPath === undefined) onReplaced();
      // Perhaps another edit is open by now.
      if (isOpen.current) onSaved();
    } catch (failure) {
      noteError(PreviewActionContext.VideoEditing);
      // saveEdit has already hidden its progress notice, so without one of these two branches the
      // failure would go unseen.
      if (isOpen.current)
        setError(failure instanceof SaveError ? failure : new SaveError('unknown'));
      else tellOfFailure(intl);
    } finally {
      // Runs after success and failure alike; otherwise the button would stay disabled after a
      // failed try.
      setIsSaving(false);
    }
  };
  // The part shared by both forms of the entry. For a read-only file it gets a subtitle and no
  // onClick, so the dialog for replacing can't be opened from it.
  const replace = { key: 'replace', title: text('uZ3zJr', 'Replace original') };
  return (
    <>
      <DropdownMenu
        anchor={
          <Button variant="primary" withDropdownIcon disabled={!hasEdits || isSaving}>
            {text('XyKAut', 'Save')}
          </Button>
        }
        config={{
          sections: [
            [
              { key: 'copy', title: text('PAYmUy', 'Save a copy'), onClick: open('copy') },
              isReadOnly
                ? { ...replace, subtitle: text('7aw+Po', 'Can‘t edit original file') }
                : { ...replace, onClick: open('replace') },
            ],
          ],
        }}
      />
      {(dialog || error) && <DialogKeys name="modal" />}
      {dialog === 'copy' && (
        <SaveCopyModal
          fileName={file.name}
          folder={file.fqPath?.slice(0, file.fqPath.lastIndexOf('/')) ?? ''}
          log={log}
          onSave={(path) => void save(path)}
          onCancel={() => {
            log(Action.EditVideoSaveCopyCancel);
            setDialog(undefined);
          }}
        />
      )}
      <ConfirmationDialog
        isOpen={dialog === 'replace'}
        title={text('hV8tFi', 'Replace original file?')}
        description={
          willChangeCodec
            ? text(
                '4HUaMw',
                'Replacing it will overwrite the current file and update the codec to improve editing performance. All changes will be available to everyone with access to this file.',
              )
            : text(
                'SvMaac',
                'Replacing it will overwrite the current file. All changes will be available to everyone with access to this file.',
              )
        }
        primaryButtonText={text('Llt0Rs', 'Replace original')}
        onPrimaryButtonClick={() => {
          log(Action.EditVideoReplaceOriginalConfirmed);
          // There is no setDialog here because save closes the dialog itself.
          void save(undefined);
        }}
        secondaryButtonText={text('4IgcNN', 'Cancel')}
        onSecondaryButtonClick={() => {
          log(Action.EditVideoReplaceOriginalCancel);
          setDialog(undefined);
        }}
      />
      {error && <SaveErrorModal error={error} onClose={() => setError(undefined)} />}
    </>
  );
}
