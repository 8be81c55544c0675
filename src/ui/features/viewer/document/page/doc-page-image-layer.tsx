import { useRef, useState } from 'react';
import { ViewerLoading } from '../../preview/viewer-loading.tsx';
import { pagePictureUrl } from '../../queries/content-fetcher.ts';
import { maxDefaultScale } from '../fit-scales.ts';
import { useFailedUrl } from '../use-failed-url.ts';
import * as styles from './page.css.ts';

/** Pixels that the cloud draws when nobody asks for more. */
const firstWidth = 1600;
/** Units. Taller pages would be drawn too small in that width. */
const tallPage = 2048;

interface Picture {
  url: string;
  /** In pixels. */
  width: number;
}

export interface DocPageImageLayerProps {
  pageIndex: number;
  dimension: readonly [width: number, height: number];
  imageUrlTmpl: string;
  /** Pixels for each unit of the page. */
  scale: number;
  /** Pages that the user only passes by don't load theirs. */
  isWanted: boolean;
  onLoad: (pageIndex: number, durationMs: number) => void;
  onError: (pageIndex: number) => void;
}

/** A page as it was printed, sharper when it's seen larger. */
export function DocPageImageLayer(props: DocPageImageLayerProps) {
  const { pageIndex, dimension, imageUrlTmpl, scale, isWanted, onLoad, onError } = props;
  const [pageWidth, pageHeight] = dimension;
  const [shown, setShown] = useState<Picture>();
  const [failedUrl, setFailedUrl] = useFailedUrl();
  const [percent, setPercent] = useState(() =>
    pageHeight > tallPage ? percentFor(maxDefaultScale) : undefined,
  );
  const [startTime] = useState(() => performance.now());
  const width = percent === undefined ? firstWidth : (percent / 100) * pageWidth;
  // A little larger looks the same.
  if (percentFor(scale) * pageWidth * 0.8 > width * 100) setPercent(percentFor(scale));

  const url = pagePictureUrl({ page: pageIndex, imageUrlTmpl, scalePercent: percent });
  const isMissing = !shown || shown.width < width;
  return (
    <>
      {shown ? <PictureElement key={shown.url} url={shown.url} /> : isWanted && <ViewerLoading />}
      {isMissing && isWanted && url && url !== failedUrl && (
        <PictureElement
          key={url}
          url={url}
          onLoad={() => {
            setShown({ url, width });
            onLoad(pageIndex, performance.now() - startTime);
          }}
          onError={() => {
            setFailedUrl(url);
            onError(pageIndex);
          }}
        />
      )}
    </>
  );
}

/** Of the page's own size, in the screen's own pixels. */
function percentFor(scale: number): number {
  return Math.ceil(scale * devicePixelRatio * 100);
}

interface PictureElementProps {
  url: string;
  onLoad?: () => void;
  onError?: () => void;
}

function PictureElement({ url, onLoad, onError }: PictureElementProps) {
  const cancel = useRef((element: HTMLImageElement | null) => {
    if (!element) return;
    element.src = url;
    return () => {
      // The browser would load it to its end.
      if (!element.complete) element.removeAttribute('src');
    };
  });
  return (
    <img
      ref={cancel.current}
      className={styles.picture}
      alt=""
      aria-hidden="true"
      draggable={false}
      // While it scrolls, no frame waits for a picture; and none goes before its sharper one can be seen.
      decoding="async"
      onLoad={({ currentTarget }) => {
        const show = () => onLoad?.();
        currentTarget.decode().then(show, show);
      }}
      onError={onError}
    />
  );
}
