import { type CSSProperties, memo, useDeferredValue, useState } from 'react';
import { useIntl } from 'react-intl';
import { documentContentOf } from '../../queries/document-data.ts';
import { useDocPageData } from '../../queries/use-document-pages.ts';
import type { PreviewKey } from '../../state/preview-key.ts';
import type { PreviewState } from '../../state/preview-state.ts';
import type { HitPart } from '../find/find-hits.ts';
import { LinkLayer } from './link-layer.tsx';
import * as styles from './page.css.ts';
import { PagePicture } from './page-picture.tsx';
import { TextLayer } from './text-layer.tsx';

export interface PageEvents {
  onPictureLoad: (pageIndex: number, durationMs: number) => void;
  onPictureError: (pageIndex: number) => void;
  onInternalLinkClicked: (pageIndex: number) => void;
}

export interface DocPageProps extends PageEvents {
  previewKey: PreviewKey;
  previewMetadata: PreviewState;
  pageIndex: number;
  dimension: readonly [width: number, height: number];
  /** Pixels for each unit of the page. */
  scale: number;
  /** Pixels, in the list. */
  top?: number;
  /** Pages that the user only passes by stay empty. */
  isWanted: boolean;
  hits: readonly HitPart[] | undefined;
  currentHit: number | undefined;
  areLinksOff: boolean;
}

/** One page: its picture, the words over it, and its links. */
export const DocPage = memo(function DocPage(props: DocPageProps) {
  const { previewKey, previewMetadata, pageIndex, dimension, scale, top, isWanted } = props;
  const { hits = noHits, currentHit, areLinksOff, onInternalLinkClicked } = props;
  const intl = useIntl();
  const [hasWords, setHasWords] = useState(isWanted);
  // They stay: somebody may have selected them.
  if (isWanted && !hasWords) setHasWords(true);
  const data = useDocPageData(previewKey, previewMetadata, pageIndex, hasWords);
  // Scrolling goes before: pages have their words a moment later.
  const words = useDeferredValue(hasWords ? data : undefined, undefined);
  const style: CSSProperties = {
    width: dimension[0] * scale,
    height: dimension[1] * scale,
    ...(top !== undefined && { top }),
  };
  return (
    <section
      id={`pageContainer${pageIndex + 1}`}
      className={styles.page}
      style={style}
      data-index={pageIndex}
      aria-label={intl.formatMessage(
        { id: 'tz5Q+M', defaultMessage: 'Page {pageIndex}' },
        { pageIndex: pageIndex + 1 },
      )}
    >
      <PagePicture
        {...{ pageIndex, dimension, scale, isWanted }}
        imageUrlTmpl={documentContentOf(previewMetadata)?.image_url_tmpl ?? ''}
        onLoad={props.onPictureLoad}
        onError={props.onPictureError}
      />
      {words?.text && (
        <TextLayer {...{ dimension, hits, currentHit }} boxes={words.text} fonts={words.fonts} />
      )}
      {words?.links && !areLinksOff && (
        <LinkLayer links={words.links} {...{ dimension, onInternalLinkClicked }} />
      )}
    </section>
  );
});

const noHits: readonly HitPart[] = [];
