/*
 * Fetches pictures similar to the opened one and shows them as a grid of buttons, each of which
 * opens its picture in the preview. The grid starts cut when there are more than six, and its
 * sixth tile then expands it instead of opening a picture. Showing and pressing a tile are both
 * reported: plain tiles report their own picture, the expanding tile reports the opened one.
 * Nothing is drawn while the query has no data or finds no pictures.
 */
import { useQuery } from '@tanstack/react-query';
import { useCallback, useRef, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { SearchResult } from '#api/search-result.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { contentTypeToFilter } from '#typeahead/search-filters/filter-options.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { usePreviewThumbnail } from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import { useOnVisible } from '../media/use-on-visible.ts';
import {
  similarImageClickEvent,
  similarImageShownEvent,
  similarImagesExpandEvent,
  similarImagesExpandShownEvent,
} from '../search-page-events.ts';
import { useMultimediaSearchResult } from './media-preview-state.ts';
import * as styles from './preview.css.ts';

/**
 * Upper bound also for the expanded grid; further results are dropped.
 */
const maxImages = 12;
/**
 * Tiles in the cut grid, counting the one that expands it.
 */
const firstCount = 6;

/** Pictures that look like the opened one. They open in its place. */
export function SimilarImagesStrip({ result }: { result: PageResult }) {
  const { t } = useTranslation();
  const [isExpanded, setIsExpanded] = useState(false);
  const { openMultimediaSearchResult } = useMultimediaSearchResult();
  const report = useSimilarImageReports();
  // Results are cached by the uuid of the opened picture, and without a uuid no request is made.
  // The empty default covers both loading and failure.
  const { data = [] } = useQuery({
    queryKey: ['similarImages', result.uuid],
    queryFn: () => fetchSimilarImages(result.uuid),
    enabled: Boolean(result.uuid),
  });
  const images = data.slice(0, maxImages);
  // Stands below the hooks, since React needs the same hooks to run in each render, with or
  // without pictures.
  if (images.length === 0) return null;
  // With ten pictures this is 4: five plain tiles show, and the sixth lies under an overlay that
  // counts the four after it. With exactly six it is 0, so all six are plain and nothing expands.
  const remaining = images.length - firstCount;
  const isCut = !isExpanded && remaining > 0;
  const shown = isCut ? images.slice(0, firstCount - 1) : images;
  // Undefined when there are fewer than six pictures, which is why the expanding tile checks it as
  // well as the cut.
  const last = images[firstCount - 1];

  return (
    <section className={styles.similar}>
      <h3 className={styles.heading}>{t('similar_images_label')}</h3>
      <div className={styles.similarGrid}>
        {shown.map((image) => (
          <SimilarImage
            key={image.uuid}
            image={image}
            label={t('media_preview_related_image', { title: image.title ?? '' })}
            onShown={() => report(similarImageShownEvent, image)}
            onClick={() => {
              report(similarImageClickEvent, image);
              // The replaced picture stays reachable through the history.
              const options = { pushHistory: true, skipJumpToFirstMatch: true };
              openMultimediaSearchResult(image, undefined, undefined, options);
            }}
          />
        ))}
        {isCut && last && (
          <SimilarImage
            image={last}
            label={t('media_expand_related_images')}
            overlay={t('media_related_images_remaining', { count: remaining })}
            onShown={() => report(similarImagesExpandShownEvent, result)}
            onClick={() => {
              report(similarImagesExpandEvent, result);
              setIsExpanded(true);
            }}
          />
        )}
      </div>
    </section>
  );
}

interface SimilarImageProps {
  image: PageResult;
  label: string;
  /** Lies over the picture. */
  overlay?: string;
  onShown: () => void;
  onClick: () => void;
}

function SimilarImage({ image, label, overlay, onShown, onClick }: SimilarImageProps) {
  const ref = useRef<HTMLButtonElement>(null);
  // The button is rendered even before its thumbnail has loaded, so the ref has an element to
  // watch from the first mount.
  useOnVisible(ref, onShown);
  const { base64Image } = usePreviewThumbnail(image.previewUrl, 256);
  // The label names the button for screen readers in place of its content, so the expanding tile
  // is announced by what it does and not by the picture's title.
  return (
    <StylelessButton ref={ref} aria-label={label} className={styles.similarImage} onClick={onClick}>
      {base64Image && <img src={base64Image} alt={image.title} className={styles.cover} />}
      {overlay && <span className={styles.overlay}>{overlay}</span>}
    </StylelessButton>
  );
}

/** The search takes a picture that it knows in place of words. */
async function fetchSimilarImages(uuid: string): Promise<SearchResult[]> {
  const filters = [contentTypeToFilter({ key: 'image', label: 'image_content_type' })];
  const { results } = await getp('hvk-api').fetchSearchResults(
    '',
    filters,
    true,
    false,
    false,
    false,
    true,
    undefined,
    uuid,
  );
  // The opened picture may be among its own matches. It is taken out here, before the caller cuts
  // to twelve, so it does not use up one of the places.
  return results.filter((image) => image.uuid !== uuid);
}

/**
 * Gives one function for all four events of the strip; an event passed to it has to take the same
 * arguments as the shown event. The session ids are merged in when the report is made.
 */
function useSimilarImageReports() {
  const { reportSessionAwareQepEvent, withActionSurface } = useAnalytics();
  return useCallback(
    (build: typeof similarImageShownEvent, { uuid }: PageResult) =>
      reportSessionAwareQepEvent(['search-session'], (ids) =>
        build(withActionSurface({ resultUuid: uuid, featureLine: 'search', ...ids })),
      ),
    [reportSessionAwareQepEvent, withActionSurface],
  );
}
