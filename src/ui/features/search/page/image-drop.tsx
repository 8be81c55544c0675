/*
 * Wraps the page so that an image file can be dropped on it and used as a query together with the
 * current words. Dragging files in raises an overlay, which from then on receives the leave and
 * drop events; a drop hands the file to the upload, and the overlay shows a spinner while that
 * runs. With the feature off the children are returned without any wrapper.
 */
import { type DragEvent, type ReactNode, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Image } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { useImageQueryUpload } from '#ui/features/image-search/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import * as styles from './search-results-page.css.ts';

/** A picture that is dropped anywhere on the page finds those that look like it. */
export function ImageDrop({ query, children }: { query: string; children: ReactNode }) {
  const isOn = useFeatureEnabled('vesk_2026_04_14_image_similarity_search');
  const { processFile, isUploading } = useImageQueryUpload();
  const [isOver, setIsOver] = useState(false);
  // This comes after all hooks, as their order has to stay the same if the flag changes between
  // renders.
  if (!isOn) return children;

  function drop(event: DragEvent) {
    // Without this the browser may open the file itself and leave the page.
    event.preventDefault();
    setIsOver(false);
    const file = event.dataTransfer.files[0];
    // Of several files the first is taken. A drop without any file just closes the overlay.
    if (file) void processFile(file, query);
  }

  // While a drag is under way the browser reveals the types but not the files, so this tells files
  // from dragged text or links, not pictures from other files.
  const hasFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files');
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: pictures can also be chosen in the omnibox
    <div
      className={styles.dropArea}
      onDragEnter={(event) => hasFiles(event) && !isUploading && setIsOver(true)}
      onDragOver={(event) => hasFiles(event) && event.preventDefault()}
    >
      {children}
      {(isOver || isUploading) && (
        // biome-ignore lint/a11y/noStaticElementInteractions: as above
        <div className={styles.dropOverlay} onDragLeave={() => setIsOver(false)} onDrop={drop}>
          <ImageSimilarityDropOverlay isLoading={isUploading} />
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
