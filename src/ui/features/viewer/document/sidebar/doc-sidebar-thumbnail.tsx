/*
 * Draws one page's thumbnail in the sidebar as a link that calls the parent instead of navigating.
 * Its picture is loading, loaded or failed, and the state follows from comparing addresses: the
 * one given, the one that loaded and the one that failed. A spinner shows while loading, and after
 * a failure the paper stays empty above the page number.
 */
import { memo, useEffect, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { useFailedUrl } from '../use-failed-url.ts';
import * as styles from './page-sidebar.css.ts';
import { boxHeight } from './thumbnail-places.ts';

export interface DocSidebarThumbnailProps {
  /**
   * Counts from 0, while the label, the number and the anchor count from 1: index 4 is page 5.
   */
  index: number;
  /** Pixels from the top of the list. */
  top: number;
  aspectRatio: number;
  url: string;
  isSelected: boolean;
  /** The sidebar has the keyboard: it goes along to the page that is selected. */
  isSidebarFocused: boolean;
  /**
   * Gets the index, so that one function can serve all thumbnails and memo can skip those whose
   * props are unchanged.
   */
  onClick: (index: number) => void;
}

export const DocSidebarThumbnail = memo(function DocSidebarThumbnail(
  props: DocSidebarThumbnailProps,
) {
  const { index, top, aspectRatio, url, isSelected, isSidebarFocused, onClick } = props;
  const intl = useIntl();
  const ref = useRef<HTMLAnchorElement>(null);
  // Addresses are renewed; what has loaded stays.
  const [loadedUrl, setLoadedUrl] = useState('');
  // Keeps the address that failed rather than a flag, so a renewed address is tried again by
  // itself.
  const [failedUrl, setFailedUrl] = useFailedUrl();
  // If "a" has loaded and the address becomes "b", the source stays "a" and nothing is fetched
  // again. If "a" failed first, "b" becomes the source, and as it differs from the failed one it
  // is shown.
  const source = loadedUrl || url;
  const hasFailed = source !== '' && source === failedUrl;
  useEffect(() => {
    // Moves the focus without scrolling, which the browser would otherwise do to bring the link
    // into view.
    if (isSelected && isSidebarFocused) ref.current?.focus({ preventScroll: true });
  }, [isSelected, isSidebarFocused]);
  const label = intl.formatMessage(
    { id: 'HL27OJ', defaultMessage: 'Page {index}' },
    { index: index + 1 },
  );
  return (
    <a
      ref={ref}
      href={`#page-${index + 1}`}
      tabIndex={-1}
      className={styles.thumbnail}
      style={{ transform: `translateY(${top}px)` }}
      aria-current={isSelected ? 'page' : undefined}
      aria-label={label}
      onClick={(event) => {
        // The link's own jump would change the address of the window; the parent is told the page
        // instead.
        event.preventDefault();
        onClick(index);
      }}
    >
      <span className={styles.box} style={{ height: boxHeight(aspectRatio) }}>
        <span className={styles.paper}>
          {!loadedUrl && !hasFailed && <Spinner size="small" aria-hidden="true" />}
          {source && !hasFailed && (
            <img
              className={styles.picture}
              data-is-loaded={loadedUrl !== '' || undefined}
              src={source}
              alt=""
              draggable={false}
              onLoad={() => setLoadedUrl(source)}
              onError={() => setFailedUrl(source)}
            />
          )}
        </span>
      </span>
      <span aria-hidden="true">{index + 1}</span>
    </a>
  );
});
