import { useEffect, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { ThemeProvider } from '#ui/design/theme/theme-provider.tsx';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction as Action } from '../logging/user-actions.ts';
import type { PlayerSource } from '../media/player/player.ts';
import type { TimeRange } from '../state/current-file.ts';
import type { CurrentFileRecord } from '../state/current-file-record.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import { PreviewType } from '../state/preview-type.ts';
import type { Size } from './crop/crop-geometry.ts';
import { DialogKeys } from './dialog-keys.tsx';
import { beginHistory, createInitialEditState } from './edit-history.ts';
import * as styles from './editor.css.ts';
import { EditorWorkspace } from './editor-workspace.tsx';
import { useEditModeUrlParam } from './use-edit-mode-url-param.ts';

export interface EditUiProps {
  source: PlayerSource;
  file: CurrentFileRecord;
  /** The changes can only be saved as a copy. */
  isReadOnly: boolean;
  /** In seconds. */
  duration: number;
  timeRange?: TimeRange | undefined;
  /** The size of the film itself, in pixels. */
  film: Size;
  thumbnailsAddress: string | undefined;
  /** How loud a sound is, from its start to its end. Empty for films. */
  heights: readonly number[];
  /** The cloud writes the original in another form than it has. */
  willChangeCodec: boolean;
  previewKey: PreviewKey;
  onCancel: () => void;
  /** The changes are in the file itself. The user may have left the editor meanwhile. */
  onReplaced: () => void;
  /** Not called once the user has left the editor. */
  onSaved: () => void;
}

/** Cuts a recording. It fills the window, so that nothing but its own buttons leaves it. */
export function EditUi(props: EditUiProps) {
  const intl = useIntl();
  const [history, setHistory] = useState(() =>
    beginHistory(createInitialEditState(props.duration, props.timeRange)),
  );
  const latest = useRef(history);
  const [isSaving, setIsSaving] = useState(false);
  const [isAskedToLeave, setAskedToLeave] = useState(false);
  // What is being saved isn't lost, and can't be changed any more.
  const hasChanges = history.undoStates.length > 0 && !isSaving;
  const leave = () => (hasChanges ? setAskedToLeave(true) : props.onCancel());
  useEditModeUrlParam(({ forward }) => {
    if (hasChanges) forward();
    leave();
  });
  const { logUserAction } = useFileViewerContext();
  const { isAudio } = props.source;
  useEffect(() => {
    const actionSurface = isAudio ? 'audio_edit' : 'video_edit';
    logUserAction(Action.EditStart, undefined, { actionSurface, eventState: 'start' });
  }, [logUserAction, isAudio]);
  const log = (action: Action) => {
    const fileType = isAudio ? PreviewType.Audio : PreviewType.Video;
    logUserAction(action, PreviewActionContext.VideoEditing, { fileType });
  };
  const text = (id: string, defaultMessage: string) => intl.formatMessage({ id, defaultMessage });
  return (
    <ThemeProvider mode="dark">
      {({ getThemeProps }) => (
        <Modal open fullScreen aria-label={props.source.label} onRequestClose={leave}>
          <div {...getThemeProps({ className: styles.page })}>
            <EditorWorkspace
              {...props}
              history={history}
              readEdit={() => latest.current.currentState}
              changeHistory={(change) => {
                if (isSaving) return;
                latest.current = change(latest.current);
                setHistory(latest.current);
              }}
              isSaving={isSaving}
              setIsSaving={setIsSaving}
              onLeave={leave}
            />
          </div>
          {isAskedToLeave && <DialogKeys name="discard_changes" />}
          <ConfirmationDialog
            isOpen={isAskedToLeave}
            tone="destructive"
            title={text('hIkZeL', 'Discard changes?')}
            description={text(
              'CTAN8o',
              'This file contains unsaved changes. If you leave the page now, your changes will be lost. To save your changes, stay on the page and click Save.',
            )}
            primaryButtonText={text('/5JPCW', 'Discard changes')}
            onPrimaryButtonClick={() => {
              log(Action.EditVideoDiscardChangesConfirmed);
              props.onCancel();
            }}
            secondaryButtonText={text('96jHHO', 'Stay on page')}
            onSecondaryButtonClick={() => {
              log(Action.EditVideoDiscardChangesCancel);
              setAskedToLeave(false);
            }}
          />
        </Modal>
      )}
    </ThemeProvider>
  );
}
