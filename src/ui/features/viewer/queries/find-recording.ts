import { timedFetch } from '#api/timed-fetch.ts';
import { isRecordingContent } from '../state/is-recording-content.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import { renewPreview } from './cached-preview.ts';

/** Milliseconds until an answer has to begin. */
const patience = 5000;

/** A new address for a recording, if the cloud answers there. */
export async function findRecording(previewKey: PreviewKey): Promise<string | undefined> {
  const { content } = (await renewPreview(previewKey)) ?? {};
  const isRecording = isRecordingContent(content);
  return isRecording ? ifReachable(content.transcode_url) : undefined;
}

/** The address, if the cloud answers there. */
export async function ifReachable(address: string | undefined): Promise<string | undefined> {
  if (!address) return undefined;
  const init: RequestInit = { credentials: 'include', headers: { range: 'bytes=0-0' } };
  const response = await timedFetch(patience)(address, init).catch(() => undefined);
  await response?.body?.cancel();
  return response?.ok ? address : undefined;
}
