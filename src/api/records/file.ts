/*
 * Types for entries of cloud folders and the pages they come in, with a tag on each entry that
 * tells its kind.
 */
import type { Tagged } from './tagged.ts';

export interface FileRecord {
  id?: string;
  name?: string;
  path_display?: string;
  path_lower?: string;
  /** Bytes. */
  size?: number;
  /** Date texts. */
  server_modified?: string;
  client_modified?: string;
  /** Names this state of the file. */
  rev?: string;
  preview_url?: string;
  sharing_info?: { last_modifier?: { display_name?: string } } & Record<string, unknown>;
}

/**
 * The fields of FileRecord are optional for all three tags, so even a "file" may lack them.
 */
export type FileEntry = Tagged<'file' | 'folder' | 'deleted'> & FileRecord;

export interface FilePage {
  entries: FileEntry[];
  cursor: string;
  has_more: boolean;
}
