import { isRecordingContent } from '../state/is-recording-content.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import { findStatus, isThere } from './address-status.ts';
import { renewPreview } from './cached-preview.ts';

/** A new address for a recording, if the cloud answers there. */
export async function findRecording(previewKey: PreviewKey): Promise<string | undefined> {
  const { content } = (await renewPreview(previewKey)) ?? {};
  const isRecording = isRecordingContent(content);
  return isRecording ? ifReachable(content.transcode_url) : undefined;
}

/** The address, if the cloud answers there. */
export async function ifReachable(address: string | undefined): Promise<string | undefined> {
  const status = address && (await findStatus(address));
  return status && isThere(status) ? address : undefined;
}
