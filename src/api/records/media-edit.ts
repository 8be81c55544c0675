import type { FileEntry } from './file.ts';
import type { Tagged } from './tagged.ts';

/** What is to be changed in a recording. */
export interface MediaEdit {
  /** Seconds; the part that stays. */
  trim: { start: number; end: number };
  /** Pixels of the film as it is; all of it when absent. */
  crop?: { left: number; top: number; width: number; height: number };
  /** Clockwise, after it has been cropped. */
  rotate: 0 | 90 | 180 | 270;
  /** Left becomes right, after it has been turned. */
  horizontalFlip: boolean;
}

export type MediaTranscodeRequest =
  | {
      file: { file_id?: string; url?: string };
      edit: MediaEdit;
      /** The file itself, or the path of a new one. */
      target: Tagged<'original'> | (Tagged<'copy'> & { path: string });
    }
  /** Asks how a job goes. */
  | { async_job_id: string };

export type MediaTranscodeAnswer =
  | (Tagged<'async_job_id'> & { async_job_id: string })
  | Tagged<'in_progress'>
  | (Tagged<'complete'> & { metadata: FileEntry })
  /** "over_quota", "in_progress" while an earlier edit of the file runs, or anything else. */
  | (Tagged<'failed'> & { error_reason: string });
