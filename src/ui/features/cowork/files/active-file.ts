/** Both are counted from 1, and belong to it. */
export interface SelectedLines {
  startLine: number;
  endLine: number;
}

/** The file beside the chat, which goes along with prompts. */
export interface ActiveFile {
  /** Another one each time that a file is opened. */
  key: number;
  /** Empty while nobody knows it. */
  id: string;
  fileName: string;
  /** Where it was when somebody last looked. */
  filePath: string;
  lines?: SelectedLines | undefined;
}

/** The name at the end of a path. */
export function nameOfPath(path: string): string {
  return path.slice(path.lastIndexOf('/') + 1);
}
