/*
 * Offers the omnibox a row that starts a search for similar images when the only attached source
 * is a picture. The hook returns a function from the typed text to the row, or undefined when
 * there is nothing to offer. A cloud picture is searched by its uuid, a local one by its File
 * object, which useImageFiles collects from the pending uploads.
 */
import { useMemo, useState } from 'react';
import type { PendingUpload } from '#chat-model/attachment-rules.ts';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { emptyScoringComponents } from '#typeahead/scoring/score-result.ts';
import type { OmniboxAttachments, OmniboxResult } from '#ui/features/omnibox/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useImageQueryUpload } from '../search/use-image-query-upload.ts';
import { type ImageSimilarityCandidate, toImageSimilarityCandidate } from './image-candidate.ts';

export interface ImageSimilarityRowOptions {
  sources: readonly ChatSource[];
  /** A source has only the text of its file: the picture itself is remembered from here. */
  pendingUploads: readonly PendingUpload[];
}

const log = tagged('image-search');
const uuid = 'image-similarity-search';

/** The row "Find similar images", while nothing but a picture is attached to an omnibox. */
export function useImageSimilarityRow({
  sources,
  pendingUploads,
}: ImageSimilarityRowOptions): OmniboxAttachments['createResult'] {
  const isOn = useFeatureEnabled('vesk_2026_04_14_image_similarity_search');
  const files = useImageFiles(pendingUploads);
  const { handleImageSimilaritySearch, processFile } = useImageQueryUpload();
  return useMemo(() => {
    const [source, ...others] = sources;
    // False or undefined with the flag off, no source, two sources or a source that isn't a
    // picture; all of these end in the next line.
    const image = isOn && source && others.length === 0 && toImageSimilarityCandidate(source);
    if (!image) return undefined;
    const { fileName, previewUrl } = image;
    if (image.kind === 'cloud') {
      const searched = {
        imageFileName: fileName,
        imagePreviewUrl: previewUrl,
        imageUuid: image.uuid,
      };
      return (text) => createResult(image, () => handleImageSimilaritySearch(searched, text));
    }
    // The latest match wins when the same file was attached more than once.
    const file = files.findLast((it) => isFileOf(it, image));
    if (!file) {
      log.warnRemoteNoPii('Image file not found in pendingUploads for similarity search');
      return undefined;
    }
    return (text) => createResult(image, () => processFile(file, text));
  }, [isOn, sources, files, handleImageSimilaritySearch, processFile]);
}

/** Two pictures may have one name. */
function isFileOf({ name, size }: File, { fileName, fileSize }: ImageSimilarityCandidate): boolean {
  // Of two files "photo.png" with 1000 and 2000 bytes, a source of 2000 bytes matches the second
  // only. Without a known size the name alone decides.
  return name === fileName && (fileSize === undefined || size === fileSize);
}

/** All that have been on their way since the component is there. */
function useImageFiles(pendingUploads: readonly PendingUpload[]): readonly File[] {
  const [files, setFiles] = useState<readonly File[]>([]);
  const added = pendingUploads
    .map(({ file }) => file)
    .filter((file) => file.type.startsWith('image/') && !files.includes(file));
  // Setting state while rendering makes React render again at once. The next pass finds these
  // files in the list and adds none, which ends the loop. Files stay after they leave
  // pendingUploads, as a finished upload is still needed for the search.
  if (added.length > 0) setFiles([...files, ...added]);
  return files;
}

function createResult(
  { fileName, previewUrl = '' }: ImageSimilarityCandidate,
  launchResult: () => void | Promise<void>,
): OmniboxResult {
  // The uuid is the fixed one of the row, not that of the picture, so the row keeps its identity
  // when another picture is attached.
  return {
    type: 'image-similarity-search',
    uuid,
    scoredResult: {
      type: 'image-similarity-search',
      uuid,
      result: { uuid, previewUrl, fileName },
      pipelineUuid: '',
      score: 0,
      sectionScore: 0,
      scoringNotes: { pinned: false, scoringComponents: emptyScoringComponents() },
    },
    launchResult,
    keepTypeaheadOpen: false,
    isUIElement: false,
  };
}
