/*
 * Narrows content to video or audio by its tag; absent content gives false.
 */
import type { AudioContent, PreviewContent, VideoContent } from '#api/records/preview.ts';

/** Whether a file is played. */
export function isRecordingContent(
  content: PreviewContent | undefined,
): content is VideoContent | AudioContent {
  return content?.['.tag'] === 'video' || content?.['.tag'] === 'audio';
}
