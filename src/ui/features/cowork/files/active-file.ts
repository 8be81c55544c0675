/** Both are counted from 1, and belong to it. */
export interface SelectedLines {
  startLine: number;
  endLine: number;
}

/** The file beside the chat, which goes along with prompts. */
export interface ActiveFile {
  fileName: string;
  filePath: string;
  /** Its path since somebody has moved it. */
  movedTo?: string | undefined;
  lines?: SelectedLines | undefined;
}
