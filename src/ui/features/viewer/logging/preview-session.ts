import { UUID } from '#analytics/events/uuid.ts';
import { getFileExtension } from '../state/file-extensions.ts';
import type { PreviewType } from '../state/preview-type.ts';
import type { FilePreviewLifecycleEvent } from './lifecycle-event.ts';

export type DeviceType = 'desktop' | 'mobile';

/** One look at one file. All events about it carry this record. */
export interface PreviewSessionRecord {
  file_viewer_session_id: string;
  file_preview_session_id: string;
  file_id: string;
  sj_id?: string | undefined;
  ns_id?: string | undefined;
  /** In small letters, without its dot. */
  file_extension: string;
  device_type: DeviceType;
  /** Bytes. */
  file_preview_size?: number | undefined;
  extra: PreviewSessionExtra;
}

export interface PreviewSessionExtra extends Record<string, unknown> {
  /** Where the file was opened; "archive_file" for one in an archive. */
  source_context: string;
  was_flipped: boolean;
  /** When each step was logged, in milliseconds since 1970. */
  file_preview_timeline: Readonly<Partial<Record<FilePreviewLifecycleEvent, number>>>;
  /** Milliseconds since 1970. */
  page_start_ts?: number;
  preview_type?: PreviewType;
  last_event?: FilePreviewLifecycleEvent;
}

type PartialRecord = Partial<Omit<PreviewSessionRecord, 'extra'>> & {
  extra?: Partial<PreviewSessionExtra>;
};

export function createPreviewSessionRecord({
  extra,
  ...fields
}: PartialRecord = {}): PreviewSessionRecord {
  return {
    file_viewer_session_id: UUID.v4(),
    file_preview_session_id: UUID.v4(),
    file_id: '',
    file_extension: normalizeExtensionForLogging(''),
    device_type: 'desktop',
    ...fields,
    extra: {
      ...extra,
      source_context: extra?.source_context ?? 'file_viewer',
      was_flipped: extra?.was_flipped ?? false,
      file_preview_timeline: {},
    },
  };
}

/** What people write behind the last dot may be anything: only what looks like an ending is logged. */
export function normalizeExtensionForLogging(fileName: string): string {
  const extension = getFileExtension(fileName);
  return /^[a-z0-9]{1,12}$/.test(extension) ? extension : '';
}

/** Of this window, by `file_preview_session_id`. */
const records = new Map<string, PreviewSessionRecord>();

export function getPreviewSession(id: string): PreviewSessionRecord | undefined {
  return records.get(id);
}

export function putPreviewSession(id: string, record: PreviewSessionRecord): void {
  records.set(id, record);
}
