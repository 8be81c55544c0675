import { FlipHorizontal2, FlipVertical2, RotateCcwSquare, RotateCwSquare } from 'lucide-react';
import { useState } from 'react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Redo, Undo } from '#ui/design/icons/glyphs.ts';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { ToolbarIcon } from '../controls/toolbar-icon.tsx';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction as Action } from '../logging/user-actions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { PreviewType } from '../state/preview-type.ts';
import { DialogKeys } from './dialog-keys.tsx';
import {
  changeEdit,
  type EditHistory,
  flipEdit,
  redoEdit,
  rotateEdit,
  undoEdit,
} from './edit-history.ts';
import * as styles from './editor.css.ts';
import type { WorkspaceProps } from './editor-workspace.tsx';
import { SaveCopyDialog } from './save/save-copy-dialog.tsx';
import { SaveError, saveEdit } from './save/save-edit.tsx';
import { SaveErrorDialog } from './save/save-error-dialog.tsx';

const RotateLeft = createGlyph(RotateCcwSquare);
const RotateRight = createGlyph(RotateCwSquare);
const FlipAcross = createGlyph(FlipHorizontal2);
const FlipUpsideDown = createGlyph(FlipVertical2);

export function EditToolbar(props: WorkspaceProps) {
  const { source, file, isReadOnly, history, changeHistory, onCancel, onClose } = props;
  const intl = useIntl();
  const { logUserAction } = useFileViewerContext();
  const [dialog, setDialog] = useState<'copy' | 'replace'>();
  const { isSaving, setIsSaving } = props;
  const [error, setError] = useState<SaveError>();
  const fileType = source.isAudio ? PreviewType.Audio : PreviewType.Video;
  const actionSurface = source.isAudio ? 'audio_edit' : 'video_edit';
  const text = (id: string, defaultMessage: string) => intl.formatMessage({ id, defaultMessage });
  const run = (action: Action, change: (history: EditHistory) => EditHistory) => () => {
    changeHistory(change);
    logUserAction(action, PreviewActionContext.EditToolbar, { actionSurface, fileType });
  };
  const log = (action: Action) =>
    logUserAction(action, PreviewActionContext.VideoEditing, { fileType });
  const save = async (copyPath: string | undefined) => {
    setDialog(undefined);
    setIsSaving(true);
    const { fileId, url, name } = file;
    const reference = fileId ? { file_id: fileId } : { url: url ?? '' };
    const edit = history.currentState;
    try {
      await saveEdit({ file: reference, fileName: name, edit, copyPath }, intl);
      onClose();
    } catch (failure) {
      setError(failure instanceof SaveError ? failure : new SaveError('unknown'));
    } finally {
      setIsSaving(false);
    }
  };
  const rotate = (isClockwise: boolean) => (last: EditHistory) =>
    changeEdit(last, (state) => rotateEdit(state, isClockwise));
  const flip = (direction: 'horizontal' | 'vertical') => (last: EditHistory) =>
    changeEdit(last, (state) => flipEdit(state, direction));
  const hasChanges = history.undoStates.length > 0;
  return (
    <div role="toolbar" aria-label={text('edit_toolbar', 'Edit')} className={styles.tools}>
      {!source.isAudio && (
        <>
          <ToolbarIcon
            size="small"
            label={text('rotate_left', 'Rotate left')}
            icon={RotateLeft}
            onClick={run(Action.RotateLeft, rotate(false))}
          />
          <ToolbarIcon
            size="small"
            label={text('rotate_right', 'Rotate right')}
            icon={RotateRight}
            onClick={run(Action.RotateRight, rotate(true))}
          />
          <ToolbarIcon
            size="small"
            label={text('BMDf8I', 'Flip horizontally')}
            icon={FlipAcross}
            onClick={run(Action.FlipHorizontal, flip('horizontal'))}
          />
          <ToolbarIcon
            size="small"
            label={text('FrFlZp', 'Flip vertically')}
            icon={FlipUpsideDown}
            onClick={run(Action.FlipVertical, flip('vertical'))}
          />
        </>
      )}
      <ToolbarIcon
        size="small"
        label={text('fascrS', 'Undo')}
        icon={Undo}
        disabled={!hasChanges}
        onClick={run(Action.EditVideoUndo, undoEdit)}
      />
      <ToolbarIcon
        size="small"
        label={text('cKqMnZ', 'Redo')}
        icon={Redo}
        disabled={history.redoStates.length === 0}
        onClick={run(Action.EditVideoRedo, redoEdit)}
      />
      <span className={styles.space} />
      <Button variant="borderless" onClick={onCancel}>
        {text('EC7glm', 'Cancel')}
      </Button>
      <DropdownMenu
        anchor={
          <Button variant="primary" withDropdownIcon disabled={!hasChanges || isSaving}>
            {text('XyKAut', 'Save')}
          </Button>
        }
        config={{
          sections: [
            [
              {
                key: 'copy',
                title: text('PAYmUy', 'Save a copy'),
                onClick() {
                  log(Action.EditVideoSaveCopyClicked);
                  setDialog('copy');
                },
              },
              {
                key: 'replace',
                title: text('uZ3zJr', 'Replace original'),
                ...(isReadOnly
                  ? { subtitle: text('7aw+Po', 'Can‘t edit original file') }
                  : {
                      onClick() {
                        log(Action.EditVideoReplaceOriginalClicked);
                        setDialog('replace');
                      },
                    }),
              },
            ],
          ],
        }}
      />
      {(dialog || error) && <DialogKeys name="modal" />}
      {dialog === 'copy' && (
        <SaveCopyDialog
          fileName={file.name}
          folder={file.fqPath?.slice(0, file.fqPath.lastIndexOf('/')) ?? ''}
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
        description={text(
          'SvMaac',
          'Replacing it will overwrite the current file. All changes will be available to everyone with access to this file.',
        )}
        primaryButtonText={text('Llt0Rs', 'Replace original')}
        onPrimaryButtonClick={() => {
          log(Action.EditVideoReplaceOriginalConfirmed);
          void save(undefined);
        }}
        secondaryButtonText={text('4IgcNN', 'Cancel')}
        onSecondaryButtonClick={() => {
          log(Action.EditVideoReplaceOriginalCancel);
          setDialog(undefined);
        }}
      />
      {error && <SaveErrorDialog error={error} onClose={() => setError(undefined)} />}
    </div>
  );
}
