import { useState } from 'react';
import type { CoworkFileContext } from '#chat-model/cowork/file-context.ts';
import type { ActiveFile } from '../files/active-file.ts';

/** The file beside the chat goes along with prompts, until the user says no or opens another one. */
export function useActiveFileChip(file: ActiveFile | undefined): {
  file: CoworkFileContext | undefined;
  dismiss: () => void;
} {
  const [dismissedPath, setDismissedPath] = useState<string>();
  if (dismissedPath !== undefined && file?.filePath !== dismissedPath) setDismissedPath(undefined);
  const { fileName, filePath, lines } = file ?? {};
  return {
    file:
      fileName && filePath && filePath !== dismissedPath
        ? { fileName, filePath: file?.movedTo ?? filePath, ...lines }
        : undefined,
    dismiss: () => setDismissedPath(filePath),
  };
}
