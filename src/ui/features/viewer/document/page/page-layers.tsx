import { type RefObject, useDeferredValue, useState } from 'react';
import { composeLayers } from '../../preview/overlay-layers.ts';
import type { OverlayEditor } from '../../preview/renderer-props.ts';
import { documentContentOf } from '../../queries/document-data.ts';
import { useDocPageData } from '../../queries/use-document-pages.ts';
import type { PreviewKey } from '../../state/preview-key.ts';
import type { PreviewState } from '../../state/preview-state.ts';
import { PreviewType } from '../../state/preview-type.ts';
import type { HitPart } from '../find/find-hits.ts';
import { SelectionMenu } from '../selection/selection-menu.tsx';
import type { TextHighlighter } from '../selection/text-highlighter.ts';
import { DocLinksLayer } from './doc-links-layer.tsx';
import { DocPageImageLayer } from './doc-page-image-layer.tsx';
import { DocTextLayer } from './doc-text-layer.tsx';

export interface PageEvents {
  onPictureLoad: (pageIndex: number, durationMs: number) => void;
  onPictureError: (pageIndex: number) => void;
  onInternalLinkClicked: (pageIndex: number) => void;
}

/** The same for all pages. */
export interface PageOptions {
  areLinksOff: boolean;
  overlay: OverlayEditor | undefined;
  /** What the overlay was opened with. */
  activationParams: Readonly<Record<string, unknown>> | undefined;
  textHighlighters: readonly TextHighlighter[];
}

export interface PageLayersProps extends PageEvents {
  previewKey: PreviewKey;
  previewMetadata: PreviewState;
  pageIndex: number;
  dimension: readonly [width: number, height: number];
  /** Pixels for each unit of the page. */
  scale: number;
  /** Pages that the user only passes by load nothing. */
  isWanted: boolean;
  hits: readonly HitPart[] | undefined;
  /** The index of the hit that the user is at. */
  currentHit: number | undefined;
  options: PageOptions;
  /** The element in which the pages scroll. */
  viewport: RefObject<HTMLElement | null>;
}

/** The picture of a page, the words over it, its links, and what a host adds. */
export function PageLayers(props: PageLayersProps) {
  const { previewKey, previewMetadata, pageIndex, dimension, scale, isWanted } = props;
  const { hits = noHits, currentHit, options, viewport, onInternalLinkClicked } = props;
  const { areLinksOff, overlay, activationParams, textHighlighters } = options;
  const data = useDocPageData(previewKey, previewMetadata, pageIndex);
  // What can be seen goes before, and so does scrolling: pages have their words a moment later.
  const [hasPicture, setHasPicture] = useState(false);
  const words = useDeferredValue(hasPicture ? data : undefined, undefined);
  const layers = {
    imageLayer: (
      <DocPageImageLayer
        key="imageLayer"
        pageIndex={pageIndex}
        dimension={dimension}
        scale={scale}
        isWanted={isWanted}
        imageUrlTmpl={documentContentOf(previewMetadata)?.image_url_tmpl ?? ''}
        onLoad={(...load) => {
          setHasPicture(true);
          props.onPictureLoad(...load);
        }}
        onError={(page) => {
          setHasPicture(true);
          props.onPictureError(page);
        }}
      />
    ),
    textLayer: words?.text && (
      <DocTextLayer
        key="textLayer"
        dimension={dimension}
        hits={hits}
        currentHit={currentHit}
        boxes={words.text}
        fonts={words.fonts}
      />
    ),
    linksLayer: words?.links && !areLinksOff && (
      <DocLinksLayer
        key="linksLayer"
        links={words.links}
        dimension={dimension}
        onInternalLinkClicked={onInternalLinkClicked}
      />
    ),
    highlightLayer: textHighlighters.length > 0 && (
      <SelectionMenu key="highlightLayer" pageIndex={pageIndex} highlighters={textHighlighters} />
    ),
  };
  const [width, height] = dimension;
  return composeLayers(layers, overlay, {
    previewType: PreviewType.SsrDoc,
    ui: { scaleFactor: scale },
    layer: { dimensions: { width, height }, pageIndex, viewportRef: viewport },
    activationParams,
  });
}

const noHits: readonly HitPart[] = [];
