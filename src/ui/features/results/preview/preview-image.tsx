/*
 * Fills the picture area of a preview with the loaded thumbnail, a skeleton while it is on its
 * way, or the icon of the result.
 */
import { t } from '#i18n/i18n.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { ResultIcon } from '../icons/result-icon.tsx';
import { usePreviewThumbnail } from '../icons/use-preview-thumbnail.ts';
import type { ShownResult } from '../shown-result.ts';
import * as styles from './preview.css.ts';
import { PreviewIconSurface } from './preview-parts.tsx';

/** What a thing looks like, else what kind of thing it is. */
export function PreviewImage({ result }: { result: ShownResult }) {
  const { base64Image, base64Loading } = usePreviewThumbnail(result.previewUrl, 512);
  if (base64Image) {
    return (
      <img
        src={base64Image}
        alt={t('content_preview_alt_text', { title: result.title })}
        className={styles.picture}
      />
    );
  }
  // Asked after the image, so a picture that is already there wins even while loading is still
  // reported; with neither, the icon below takes its place.
  if (base64Loading) return <Skeleton.Box className={styles.surface} />;
  return <PreviewIconSurface icon={<ResultIcon content={result} size="3xlarge" />} />;
}
