import { useCallback, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { CoworkActivity } from '#services/cowork-agent/contract.ts';
import { findOpener } from '#ui/design/modal/opener.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { type ActiveFile, currentName, type SelectedLines } from '../files/active-file.ts';
import type { CoworkFileTarget } from './open-session.ts';
import { noteFailure, tellFailure } from './report.ts';

/** The file beside the chat. What the user has changed in it is never left without a question. */
export function useOpenedFile() {
  const [file, setFile] = useState<CoworkFileTarget>();
  const [lines, setLines] = useState<SelectedLines>();
  const [move, setMove] = useState<{ from: string; to: string }>();
  /** Has the keyboard again when the file is closed. */
  const openerRef = useRef<Element>(null);
  const leaveRef = useRef<((leave: () => void) => void) | null>(null);
  const show = (next: CoworkFileTarget | undefined) => {
    const leave = () => {
      flushSync(() => {
        setFile(next);
        setLines(undefined);
      });
      if (!next && openerRef.current instanceof HTMLElement) openerRef.current.focus();
    };
    if (next && next.filePath === file?.filePath) return;
    if (next) openerRef.current = findOpener();
    if (leaveRef.current) leaveRef.current(leave);
    else leave();
  };

  // The answer about a file may come when another one is open.
  const movedTo = move?.from === file?.filePath ? move?.to : undefined;
  const activeFile: ActiveFile | undefined =
    file && !file.isDirectory
      ? {
          fileName: currentName(file.fileName, movedTo),
          filePath: file.filePath,
          movedTo,
          lines,
        }
      : undefined;
  return {
    file,
    activeFile,
    leaveRef,
    selectLines: setLines,
    noteMove: useCallback((from: string, to: string) => {
      setMove((known) => (known?.from === from && known.to === to ? known : { from, to }));
    }, []),
    close: useStableCallback(() => show(undefined)),
    openFile: useStableCallback((next: CoworkFileTarget) => {
      if (isPath(next.filePath)) show(next);
      else tellFailure('cowork_file_open_error', 'The path has no slash at its beginning');
    }),
    openActivity: useStableCallback(({ containingPath, name, isDir }: CoworkActivity) => {
      const filePath = containingPath ? `${containingPath.replace(/\/$/, '')}/${name}` : name;
      if (isPath(filePath)) show({ filePath, fileName: name, isDirectory: isDir });
      else noteFailure('Unexpected activity path format', filePath);
    }),
  };
}

function isPath(path: string): boolean {
  return path === '' || path.startsWith('/');
}
