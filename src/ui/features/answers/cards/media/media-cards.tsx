/*
 * Shows pictures and videos from an answer and leads to their sources. A picture goes to the
 * handler from the context if there is one, and otherwise opens its address outside the app, as a
 * video always does. Both ways out pass through openOutside, which drops whatever isn't a web
 * address.
 */
import { useContext } from 'react';
import type { FlairComponent } from '#chat-model/flair.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Play } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ImageThumbnailCard } from '#ui/features/results/entry.ts';
import { AnswerHandlersContext } from '../../actions/answer-handlers.ts';
import { WithSourceActions } from '../../documents/source-card-actions.tsx';
import * as styles from '../cards.css.ts';

type Images = NonNullable<Extract<FlairComponent, { '.tag': 'image_set' }>['images']>;

/** Pictures that open large, or lead to where they come from. */
export function ImagesCard({ images, title }: { images: Images; title?: string | undefined }) {
  const { showPicture } = useContext(AnswerHandlersContext);
  // Entries without an address are dropped first, so the count that decides between the single
  // layout and the grid is of pictures that can be shown.
  const shown = images.filter(({ image_url: url }) => url);
  if (shown.length === 0) return null;
  return (
    <section aria-label={title}>
      {title && shown.length > 1 && <h3 className={styles.title}>{title}</h3>}
      <div className={shown.length === 1 ? styles.oneImage : styles.images}>
        {shown.map(({ image_url: url, alt_text: text, search_result: result }, index) => (
          <WithSourceActions key={result?.uuid || index} source={result} isImage>
            <ImageThumbnailCard
              previewUrl={url}
              title={result?.title || text || title}
              onClick={() => {
                const sourceUrl = [result?.url, url].find(isWebAddress);
                // Without a handler the press still leads somewhere, provided that a web address
                // was found.
                if (!showPicture || !url) return openOutside(sourceUrl);
                return showPicture({
                  imageUrl: url,
                  title: result?.title || text || title || '',
                  sourceUrl,
                  resultUuid: result?.uuid,
                });
              }}
            />
          </WithSourceActions>
        ))}
      </div>
    </section>
  );
}

/**
 * Opens the video outside instead of playing it here, and shows nothing if it has no address.
 */
export function VideoCard({ video }: { video: Extract<FlairComponent, { '.tag': 'video_card' }> }) {
  const { t } = useTranslation();
  const { title, video_url: url } = video;
  if (!url) return null;
  return (
    <StylelessButton className={styles.play} onClick={() => openOutside(url)}>
      <span className={styles.playSign}>
        <UIIcon src={Play} width={18} height={18} />
      </span>
      <span className={styles.texts}>
        <span className={styles.title}>{title}</span>
        <span className={styles.text}>{t('play_in_new_tab')}</span>
      </span>
    </StylelessButton>
  );
}

/** The assistant's addresses are those of the web, or none. */
function openOutside(url: string | undefined): void {
  if (isWebAddress(url)) openExternalUrl(url);
}

function isWebAddress(url: string | undefined): url is string {
  return url !== undefined && /^https?:/i.test(url);
}
