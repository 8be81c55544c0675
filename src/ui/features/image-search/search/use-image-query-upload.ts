/*
 * Turns a picture into a search for similar ones. processFile checks the type, shrinks the file if
 * need be, has the cloud compute an embedding and hands it with a small preview to
 * handleImageSimilaritySearch. That one opens the results page, and can be called alone where the
 * picture is already described. The address carries only text and filter; the picture travels in
 * the router state.
 */
import { atom, useAtom } from 'jotai';
import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { contentTypeToFilter } from '#typeahead/search-filters/filter-options.ts';
import { stripOperatorTokens } from '#typeahead/search-filters/operators.ts';
import { buildSearchPageUrl } from '#typeahead/search-filters/search-page-url.ts';
import type { SearchedImage } from '#typeahead/search-filters/searched-image.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { submissionTime } from '#ui/features/omnibox/entry.ts';
import { useIsHere } from '#ui/page/use-is-here.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import { compressImageUnderLimit, createPreviewUrl } from '../images/compress-image.ts';

const log = tagged('image-search');

/** By how they are called where files are chosen. */
export const acceptedImageTypes = [
  'image/png',
  'image/jpeg',
  'image/gif',
  'image/webp',
  'image/bmp',
  'image/tiff',
];

/** Of the whole window: the results page shows it. */
export const isUploadingAtom = atom(false);

/** Finds what looks like a picture. A text narrows it further. */
export function useImageQueryUpload() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const [isUploading, setIsUploading] = useAtom(isUploadingAtom);

  // A ref, so that its value can be read after the waiting and not just as it was at the start.
  const isHere = useIsHere();

  const handleImageSimilaritySearch = useCallback(
    (image: SearchedImage, text: string) => {
      const filter = contentTypeToFilter({ key: 'image', label: 'image_content_type' });
      // Typed operators would stand there as if they counted.
      void navigate(buildSearchPageUrl(stripOperatorTokens(text), [filter]), {
        state: {
          ...image,
          querySubmissionTimestamp: submissionTime(),
          ...(isLauncherWindow && { doNotIntercept: true }),
        },
      });
    },
    [navigate],
  );

  const processFile = useCallback(
    async (file: File, text: string) => {
      // Refused before anything is sent. A file whose type the browser doesn't know has an empty
      // one and is refused too.
      if (!acceptedImageTypes.includes(file.type)) {
        showSnackbar({ title: t('image_similarity_invalid_file_type') });
        return;
      }
      setIsUploading(true);
      try {
        // The file itself up to 5 MB, else a smaller JPEG. If no scale fits, this throws and ends
        // in the message below.
        const upload = await compressImageUnderLimit(file);
        const image_data = new Uint8Array(await upload.arrayBuffer());
        const answer = await getp('hvk-api').fetchUploadQueryImage({ image_data });
        // Made from the chosen file, not the shrunken one. Undefined if the browser can't draw it;
        // the search goes ahead without a preview.
        const imagePreviewUrl = await createPreviewUrl(file);
        // Whoever has gone elsewhere meanwhile stays there.
        if (!isHere.current) return;
        const image = {
          imageFileName: file.name,
          imagePreviewUrl,
          queryImageEmbedding: answer.query_image_embedding,
        };
        handleImageSimilaritySearch(image, text);
      } catch (error) {
        // Without it the search would find any pictures at all.
        log.errorRemoteNoPii('Failed to upload query image', error);
        showSnackbar({ title: t('something_went_wrong') });
      } finally {
        // Also runs when the user has left, else the button would stay disabled throughout the
        // window.
        setIsUploading(false);
      }
    },
    [t, setIsUploading, handleImageSimilaritySearch, isHere],
  );
  return { handleImageSimilaritySearch, processFile, isUploading };
}
