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

/** What a file is called now: agents and others rename files that somebody looks at. */
export function currentName(fileName: string, movedTo: string | undefined): string {
  return movedTo === undefined ? fileName : movedTo.slice(movedTo.lastIndexOf('/') + 1);
}
