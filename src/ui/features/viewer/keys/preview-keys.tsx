/*
 * Registers the keys that work for files of all kinds: full screen, delete, and flipping to the
 * next or previous file. What each key does is worked out anew in every render, while the
 * registered bindings stay the same and look the current action up through a ref when they are
 * pressed.
 */
import { useEffect, useRef, useState } from 'react';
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

/** By key: what it does now, if anything. */
type Actions = Readonly<Record<string, (() => void) | false>>;

/** The keys of all kinds of files. */
export function PreviewKeys({ fileMetadata, isEditing }: PreviewKeysProps) {
  const { featureConfig } = useFileViewerContext();
  const toggleFullScreen = useToggleFullScreen();
  const deleteFile = useDeleteFile();
  const file = useCurrentFile().previewKey?.serialized ?? '';
  const { flipToNextFile, flipToPreviousFile } = useFileFlipActions();
  // While editing, index and count both fall back to 0, which turns both arrows off: 0 > 0 and 0 <
  // -1 are false. In a collection of 3, index 2 can only go back, since 2 < 2 is false.
  const { file_index: index = 0, parent_files_count: count = 0 } =
    (!isEditing && fileMetadata.file_collection_context) || {};
  const actions: Actions = {
    f: featureConfig.enable_fullscreen && toggleFullScreen,
    Delete: !isEditing && !fileMetadata.readOnly && (() => deleteFile(where, file)),
    ArrowLeft: index > 0 && (() => flipToPreviousFile(where)),
    ArrowRight: index < count - 1 && (() => flipToNextFile(where)),
  };
  const latest = useRef(actions);
  useEffect(() => {
    latest.current = actions;
  });
  // Registered once: the newest go first, and those of a renderer, such as of slides, have to stay newer.
  const [bindings] = useState(() =>
    Object.keys(actions).map(
      (key): KeyBinding => ({
        key,
        // A key whose action is off answers false, so the registry doesn't prevent the default and
        // the browser may still use the press, for instance to scroll with an arrow.
        callback() {
          const run = latest.current[key];
          if (run) run();
          return Boolean(run);
        },
      }),
    ),
  );
  return <KeyboardBindings name="preview" keyboardBindings={bindings} />;
}
