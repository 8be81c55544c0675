/*
 * Tells whether server extraction and videos are on, as a hook for components and as a promise for
 * other code. Both ways read the same two flags, and both report videos as on only together with
 * extraction.
 */
import type { AttachmentSwitches } from '#chat-model/attachment-rules.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { type FeatureName, isFeatureOn } from '#runtime/flags/registry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';

const extraction = 'vesk_2025_08_11_multimodal_uploads_text_support';
const videos = 'vesk_2026_03_03_video_uploads';

export function useAttachmentSwitches(): Required<AttachmentSwitches> {
  const isServerExtractionOn = useFeatureEnabled(extraction);
  // The hook stands left of the &&, so that it runs in each render, whatever the other flag says.
  const areVideosOn = useFeatureEnabled(videos) && isServerExtractionOn;
  return { isServerExtractionOn, areVideosOn };
}

/** For files that come when no component asks. What can't be found out is off. */
export async function getAttachmentSwitches(): Promise<Required<AttachmentSwitches>> {
  const [isServerExtractionOn, areVideosOn] = await Promise.all([isOn(extraction), isOn(videos)]);
  return { isServerExtractionOn, areVideosOn: areVideosOn && isServerExtractionOn };
}

async function isOn(name: FeatureName): Promise<boolean> {
  try {
    return isFeatureOn(await getCachedOrFetchFeatureValue(name));
  } catch {
    // Catching per flag keeps one failed fetch from rejecting the whole pair.
    return false;
  }
}
