/*
 * Turns key presses into changes of the edit history: undo, redo and rotation, plus play and pause
 * once there is a player. The bindings are built once per player and reach the current
 * changeHistory through a ref, so a new callback from the parent doesn't build them again.
 */
import { useEffect, useMemo, useRef } from 'react';
import type { KeyBinding } from '../keys/key-binding.ts';
import { KeyboardBindings } from '../keys/keybinding-registry.tsx';
import { playPauseSpaceBinding } from '../media/player/play-pause-binding.ts';
import type { Player } from '../media/player/player.ts';
import { type EditHistory, redoEdit, rotateBy, undoEdit } from './edit-history.ts';
import type { ChangeHistory } from './editor-workspace.tsx';

interface VideoEditingBindingsProps {
  player: Player | undefined;
  changeHistory: ChangeHistory;
}

/** The editor's shortcuts. While it's there, no others of the viewer work. */
export function VideoEditingBindings({ player, changeHistory }: VideoEditingBindingsProps) {
  const latest = useRef(changeHistory);
  // Without a dependency list this runs after each render, so the ref holds the callback of the
  // latest one.
  useEffect(() => {
    latest.current = changeHistory;
  });
  const keys = useMemo(() => editorKeys(player, (change) => latest.current(change)), [player]);
  return <KeyboardBindings name="video_editing" keyboardBindings={keys} scope />;
}

function editorKeys(player: Player | undefined, changeHistory: ChangeHistory): KeyBinding[] {
  // Redo is Z with Shift on a Mac and Y without Shift elsewhere, both with the system's modifier
  // key.
  const isMac = navigator.platform.startsWith('Mac');
  const on = (
    binding: Omit<KeyBinding, 'callback'>,
    change: (history: EditHistory) => EditHistory,
  ): KeyBinding => ({
    ...binding,
    callback() {
      changeHistory(change);
      return true;
    },
  });
  return [
    ...(player ? [playPauseSpaceBinding(player)] : []),
    on({ key: 'z', osModifierKey: true }, undoEdit),
    on({ key: isMac ? 'z' : 'y', shift: isMac, osModifierKey: true }, redoEdit),
    on({ key: 'l' }, rotateBy(false)),
    on({ key: 'r' }, rotateBy(true)),
  ];
}
