import { useMemo } from 'react';
import { useToggleFullScreen } from '../controls/tools-state.ts';
import { PreviewActionContext } from '../logging/action-context.ts';
import { type FileMetadata, useCurrentFile } from '../state/current-file.ts';
import { useDeleteFile, useFileFlipActions } from '../state/file-actions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import type { KeyBinding } from './key-binding.ts';
import { KeyboardBindings } from './keybinding-registry.tsx';

export interface PreviewKeysProps {
  fileMetadata: FileMetadata;
  isEditing: boolean;
}

const where = PreviewActionContext.Keyboard;

/** The keys of all kinds of files. Renderers, which come later, go before them. */
export function PreviewKeys({ fileMetadata, isEditing }: PreviewKeysProps) {
  const { featureConfig } = useFileViewerContext();
  const toggleFullScreen = useToggleFullScreen();
  const deleteFile = useDeleteFile();
  const file = useCurrentFile().previewKey?.serialized ?? '';
  const { flipToNextFile, flipToPreviousFile } = useFileFlipActions();
  const { enable_fullscreen: hasFullScreen } = featureConfig;
  const isDeletable = !isEditing && !fileMetadata.readOnly;
  const { file_index: index = 0, parent_files_count: count = 0 } =
    (!isEditing && fileMetadata.file_collection_context) || {};

  const bindings = useMemo(() => {
    const binding = (key: string, isOn: boolean, run: () => void): KeyBinding => ({
      key,
      callback() {
        if (isOn) run();
        return isOn;
      },
    });
    return [
      binding('f', hasFullScreen, toggleFullScreen),
      binding('Delete', isDeletable, () => deleteFile(where, file)),
      binding('ArrowLeft', index > 0, () => flipToPreviousFile(where)),
      binding('ArrowRight', index < count - 1, () => flipToNextFile(where)),
    ];
  }, [
    hasFullScreen,
    isDeletable,
    index,
    count,
    file,
    toggleFullScreen,
    deleteFile,
    flipToPreviousFile,
    flipToNextFile,
  ]);
  return <KeyboardBindings name="preview" keyboardBindings={bindings} />;
}
