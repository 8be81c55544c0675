import { useState } from 'react';
import type { CoworkFileContext } from '#chat-model/cowork/file-context.ts';
import { getp } from '#mesh/services.ts';
import type { ActiveFile } from '../files/active-file.ts';

/** The file beside the chat goes along with prompts, until the user says no or opens another one. */
export function useActiveFileChip(active: ActiveFile | undefined): {
  file: CoworkFileContext | undefined;
  /**
   * The same where it is now. Agents rename what the user looks at, and the next prompt must neither miss it nor
   * be about what has taken its place.
   */
  findFile: () => Promise<CoworkFileContext | undefined>;
  dismiss: () => void;
} {
  const [dismissedKey, setDismissedKey] = useState<number>();
  const { key, id, fileName, filePath, lines } = active ?? {};
  const file =
    fileName && filePath && key !== dismissedKey ? { fileName, filePath, ...lines } : undefined;
  return {
    file,
    async findFile() {
      if (!file || !id) return file;
      const found = await getp('cowork-agent')
        .fileGetMetadata(id)
        .catch(() => undefined);
      return found ? { ...file, fileName: found.name, filePath: found.pathDisplay } : file;
    },
    dismiss: () => setDismissedKey(key),
  };
}
