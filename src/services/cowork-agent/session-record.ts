/*
 * Decides which records can be listed, and derives titles and names of temporary folders. Making
 * and recognizing such a folder rest on the same prefix, so the two must change together.
 */
import type { CodingSessionRecord } from '#api/records/cowork.ts';
import { parseFileContextPrefix } from '#chat-model/cowork/file-context.ts';

/** Without these, a session can't be listed or opened. */
export type ListedRecord = CodingSessionRecord &
  Required<Pick<CodingSessionRecord, 'session_id' | 'havlund_path' | 'created_at'>>;

export function isListed(record: CodingSessionRecord): record is ListedRecord {
  const { session_id, havlund_path, created_at } = record;
  // An empty folder passes, an empty ID doesn't.
  return Boolean(session_id) && havlund_path !== undefined && created_at !== undefined;
}

/** Characters. */
const longestTitle = 80;

/** What a session is called after its first prompt: the user's own words, in one line. */
export function titleFrom(prompt: string): string {
  const words = parseFileContextPrefix(prompt).userMessage.trim().replace(/\s+/g, ' ');
  // Splits into visible characters, so that the cut can't tear apart an emoji made of several code
  // points.
  const letters = Array.from(new Intl.Segmenter().segment(words), ({ segment }) => segment);
  // The cut may leave a space at the end, hence the second `trim`.
  return letters.slice(0, longestTitle).join('').trim();
}

/** "/Cowork/temp_2026-03-05-09-07-02" */
export function temporaryFolderName(now = new Date()): string {
  // Months count from 0.
  const parts = [
    now.getMonth() + 1,
    now.getDate(),
    now.getHours(),
    now.getMinutes(),
    now.getSeconds(),
  ].map((part) => String(part).padStart(2, '0'));
  return `${temporaryFolders}${[now.getFullYear(), ...parts].join('-')}`;
}

export function isTemporaryFolder(path: string): boolean {
  return path.includes(temporaryFolders);
}

const temporaryFolders = '/Cowork/temp_';
