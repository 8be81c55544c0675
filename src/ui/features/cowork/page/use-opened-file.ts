import { useCallback, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { getp } from '#mesh/services.ts';
import type { CoworkActivity } from '#services/cowork-agent/contract.ts';
import { findOpener } from '#ui/design/modal/opener.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { type ActiveFile, nameOfPath, type SelectedLines } from '../files/active-file.ts';
import type { OpenedFile } from '../files/find-moved.ts';
import type { CoworkFileTarget } from './open-session.ts';
import { noteFailure, tellFailure } from './report.ts';

/** What stands beside the chat. */
interface ShownFile extends CoworkFileTarget {
  /** Each has its own: another file may lie at the same path by now. */
  key: number;
}

/** The file beside the chat. What the user has changed in it is never left without a question. */
export function useOpenedFile() {
  const [file, setFile] = useState<ShownFile>();
  const [lines, setLines] = useState<SelectedLines>();
  const [found, setFound] = useState<{ target: CoworkFileTarget; place: OpenedFile }>();
  /** Counts what the user wanted to see. */
  const keyRef = useRef(0);
  /** Has the keyboard again when the file is closed. */
  const openerRef = useRef<Element>(null);
  const leaveRef = useRef<((leave: () => void) => void) | null>(null);
  // The answer about a file may come when another one is open.
  const place = found && found.target === file ? found.place : undefined;

  const show = async (next: CoworkFileTarget | undefined) => {
    keyRef.current += 1;
    const key = keyRef.current;
    const opener = next ? findOpener() : openerRef.current;
    if (next && next.filePath === (place?.path ?? file?.filePath)) {
      // It may have been moved a moment ago, and another one lie in its place.
      const isOther = place?.id ? await isOtherFile(next.filePath, place.id) : false;
      if (!isOther || key !== keyRef.current) return;
    }
    openerRef.current = opener;
    const leave = () => {
      flushSync(() => {
        setFile(next && { ...next, key });
        setLines(undefined);
      });
      if (!next && opener instanceof HTMLElement) opener.focus();
    };
    if (leaveRef.current) leaveRef.current(leave);
    else leave();
  };

  const filePath = place?.path ?? file?.filePath ?? '';
  const activeFile: ActiveFile | undefined =
    file && !file.isDirectory
      ? { key: file.key, id: place?.id ?? '', fileName: nameOfPath(filePath), filePath, lines }
      : undefined;
  return {
    file,
    activeFile,
    leaveRef,
    selectLines: setLines,
    notePlace: useCallback((target: CoworkFileTarget, { id, path }: OpenedFile) => {
      setFound((known) =>
        known?.target === target && known.place.id === id && known.place.path === path
          ? known
          : { target, place: { id, path } },
      );
    }, []),
    close: useStableCallback(() => void show(undefined)),
    openFile: useStableCallback((next: CoworkFileTarget) => {
      if (isPath(next.filePath)) void show(next);
      else tellFailure('cowork_file_open_error', 'The path has no slash at its beginning');
    }),
    openActivity: useStableCallback(({ containingPath, name, isDir }: CoworkActivity) => {
      const filePath = containingPath ? `${containingPath.replace(/\/$/, '')}/${name}` : name;
      if (isPath(filePath)) void show({ filePath, fileName: name, isDirectory: isDir });
      else noteFailure('Unexpected activity path format', filePath);
    }),
  };
}

async function isOtherFile(path: string, id: string): Promise<boolean> {
  try {
    return (await getp('cowork-agent').fileGetMetadata(path)).id !== id;
  } catch {
    return false;
  }
}

function isPath(path: string): boolean {
  return path === '' || path.startsWith('/');
}
