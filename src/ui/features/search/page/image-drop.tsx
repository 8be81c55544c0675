import { type DragEvent, type ReactNode, useState } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { contentTypeToFilter } from '#typeahead/search-filters/filter-options.ts';
import { buildSearchPageUrl } from '#typeahead/search-filters/search-page-url.ts';
import { Image } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { submissionTime } from '#ui/features/omnibox/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import * as styles from './search-results-page.css.ts';

const acceptedType = /^image\/(png|jpeg|gif|webp|bmp|tiff)$/;

/** Bytes. The cloud takes no more, and sees no more in a larger picture. */
const maxImageSize = 5 * 1024 * 1024;

const log = tagged('image-search');

/** A picture that is dropped anywhere on the page finds those that look like it. */
export function ImageDrop({ query, children }: { query: string; children: ReactNode }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const isOn = useFeatureEnabled('vesk_2026_04_14_image_similarity_search');
  const [state, setState] = useState<'idle' | 'over' | 'uploading'>('idle');
  if (!isOn) return children;

  async function search(file: File) {
    setState('uploading');
    try {
      const image_data = new Uint8Array(await (await shrink(file)).arrayBuffer());
      const answer = await getp('hvk-api').fetchUploadQueryImage({ image_data });
      const filter = contentTypeToFilter({ key: 'image', label: 'image_content_type' });
      void navigate(buildSearchPageUrl(query, [filter]), {
        state: {
          imageFileName: file.name,
          imagePreviewUrl: await toDataUrl(file),
          queryImageEmbedding: answer.query_image_embedding,
          querySubmissionTimestamp: submissionTime(),
        },
      });
    } catch (error) {
      log.errorRemoteNoPii('Failed to upload query image', error);
      showSnackbar({ title: t('something_went_wrong') });
    } finally {
      setState('idle');
    }
  }

  function drop(event: DragEvent) {
    event.preventDefault();
    const file = event.dataTransfer.files[0];
    if (file && acceptedType.test(file.type)) return void search(file);
    setState('idle');
    if (file) showSnackbar({ title: t('image_similarity_invalid_file_type') });
  }

  const hasFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files');
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: pictures can also be chosen in the omnibox
    <div
      className={styles.dropArea}
      onDragEnter={(event) => hasFiles(event) && state === 'idle' && setState('over')}
      onDragOver={(event) => hasFiles(event) && event.preventDefault()}
    >
      {children}
      {state !== 'idle' && (
        // biome-ignore lint/a11y/noStaticElementInteractions: as above
        <div
          className={styles.dropOverlay}
          onDragLeave={() => state === 'over' && setState('idle')}
          onDrop={drop}
        >
          <ImageSimilarityDropOverlay isLoading={state === 'uploading'} />
        </div>
      )}
    </div>
  );
}

function ImageSimilarityDropOverlay({ isLoading }: { isLoading: boolean }) {
  const { t } = useTranslation();
  return (
    <div role="status" aria-live="polite" aria-busy={isLoading} className={styles.dropMessage}>
      {isLoading ? (
        <>
          <Spinner size="large" aria-valuetext={t('loading')} />
          {t('image_similarity_drop_overlay_loading')}
        </>
      ) : (
        <>
          <UIIcon src={Image} width={40} height={40} strokeWidth={1.25} />
          <strong className={styles.dropTitle}>{t('image_similarity_drop_overlay_title')}</strong>
          {t('image_similarity_drop_overlay_description')}
        </>
      )}
    </div>
  );
}

async function shrink(file: File): Promise<Blob> {
  if (file.size <= maxImageSize) return file;
  const image = await createImageBitmap(file);
  const scale = Math.min(1, 1600 / Math.max(image.width, image.height));
  const canvas = new OffscreenCanvas(image.width * scale, image.height * scale);
  canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height);
  image.close();
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.92 });
}

function toDataUrl(file: File): Promise<string> {
  const { promise, resolve, reject } = Promise.withResolvers<string>();
  const reader = new FileReader();
  reader.onload = () => resolve(String(reader.result));
  reader.onerror = () => reject(reader.error);
  reader.readAsDataURL(file);
  return promise;
}
