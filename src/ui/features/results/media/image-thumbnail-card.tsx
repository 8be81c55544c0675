/*
 * Shows a preview picture as a button, with a placeholder until the browser has drawn it and a
 * message when there is none. The hook delivers the image data, and the img element then reports
 * whether it could be loaded. Both results together decide which of the three states is drawn.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { usePreviewThumbnail } from '../icons/use-preview-thumbnail.ts';
import * as styles from './media.css.ts';

export interface ImageThumbnailCardProps {
  previewUrl: string | undefined;
  /**
   * Serves as the caption and as the alternative text; without it there is no caption, and the
   * alternative text is a translated general one.
   */
  title?: string | undefined;
  /** How many more pictures there are, which is shown over this one. */
  overlayCount?: number | undefined;
  className?: string | undefined;
  onClick?: (() => void) | undefined;
}

/** A picture with its name below. */
export function ImageThumbnailCard({
  previewUrl,
  title,
  overlayCount,
  className,
  onClick,
}: ImageThumbnailCardProps) {
  const { t } = useTranslation();
  const { base64Image, hasError } = usePreviewThumbnail(previewUrl, 512);
  // The outcome is stored with the image it belongs to, so a new image needs no reset.
  const [outcome, setOutcome] = useState<{ image: string; isShown: boolean }>();
  // If image A failed and B arrives, the stored outcome is still that of A. This is then false,
  // and B starts with the placeholder instead of A's error.
  const isKnown = outcome !== undefined && outcome.image === base64Image;
  const isShown = isKnown && outcome.isShown;
  // While the image is still on its way none of these holds, so the placeholder shows and not the
  // message. An image that arrived but can't be decoded counts as missing through its onError.
  const isMissing = hasError || !previewUrl || (isKnown && !outcome.isShown);
  return (
    <StylelessButton className={joinClasses(styles.card, className)} onClick={onClick}>
      {isMissing ? (
        <Text variant="label" size="small" color="subtle" className={styles.missing}>
          {t('image_preview_error')}
        </Text>
      ) : (
        <figure className={styles.figure}>
          <span className={styles.picture}>
            {!isShown && <Skeleton.Box className={styles.placeholder} />}
            {base64Image && (
              <img
                src={base64Image}
                alt={title || t('image_thumbnail')}
                className={styles.image}
                data-is-shown={isShown}
                onLoad={() => setOutcome({ image: base64Image, isShown: true })}
                onError={() => setOutcome({ image: base64Image, isShown: false })}
              />
            )}
            {isShown && overlayCount !== undefined && (
              <span className={styles.count}>{`+${overlayCount}`}</span>
            )}
          </span>
          {title && <figcaption className={styles.caption}>{title}</figcaption>}
        </figure>
      )}
    </StylelessButton>
  );
}
