/*
 * Draws a picture and, on top of it, a motion photo and whatever a host overlays. With a known
 * size, a single img gets the candidates and the browser picks one by viewportShare. Otherwise a
 * thumbnail and the whole picture are stacked, and the latter stays hidden until it has loaded.
 * Load events move the loaded state on and report a natural size through onMeasured, so a parent
 * can lay the picture out.
 */
import { type ReactNode, type SyntheticEvent, useEffect, useRef, useState } from 'react';
import type { ImageContent, PreviewedFile } from '#api/records/preview.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { useSetViewerHandles } from '../controls/viewer-handles.tsx';
import { PreviewPerfMark, previewPerfSession } from '../logging/preview-perf-session.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import * as styles from './image.css.ts';
import type { Size } from './image-fit.ts';
import type { MaybeMotionPhotoProps } from './motion/maybe-motion-photo.tsx';

/**
 * Only the props type is imported statically, so the motion code is fetched apart from the picture
 * and doesn't hold it up.
 */
const MotionPhoto = latePart<MaybeMotionPhotoProps>(
  async () => (await import('./motion/maybe-motion-photo.tsx')).MaybeMotionPhoto,
);

export interface ImageLayerProps {
  content: ImageContent;
  name: string;
  /** The width of the picture on screen, in "vw". */
  viewportShare: number;
  /** Without it there is no telling which of several images is large enough. */
  hasKnownSize: boolean;
  /** No layer of a host lies over the picture. */
  isBare: boolean;
  fileInfo: PreviewedFile | undefined;
  renderOverlay: (() => ReactNode) | undefined;
  onMeasured: (size: Size) => void;
  onError: () => void;
}

/** The picture: soon a small one, then all of it. */
export function ImageLayer(props: ImageLayerProps) {
  const { content, name, viewportShare, hasKnownSize, onMeasured, onError } = props;
  // The step "small" exists only with a thumbnail: where the size is known, the one img goes
  // straight from "nothing" to "all".
  const [loaded, setLoaded] = useState<'nothing' | 'small' | 'all'>('nothing');
  const element = useRef<HTMLImageElement>(null);
  const { setImageElement } = useSetViewerHandles();
  // React fills the ref before effects run, so the element is there to hand out. The cleanup calls
  // the setter without one, so the handle doesn't outlive the layer.
  useEffect(() => {
    setImageElement(element.current ?? undefined);
    return () => setImageElement();
  }, [setImageElement]);

  const measure = ({
    currentTarget: { naturalWidth, naturalHeight },
  }: SyntheticEvent<HTMLImageElement>) =>
    onMeasured({ width: naturalWidth, height: naturalHeight });
  const takeSmall = (event: SyntheticEvent<HTMLImageElement>) => {
    previewPerfSession.mark(PreviewPerfMark.FVSDK_IMAGE_ON_LOAD);
    // The whole picture may have been quicker: it knows its size better.
    if (loaded !== 'nothing') return;
    setLoaded('small');
    measure(event);
  };
  // Needs no check of what came before: the whole picture is the last word. Once "all" is set, a
  // late thumbnail returns early in takeSmall and can't undo it.
  const takeAll = (event: SyntheticEvent<HTMLImageElement>) => {
    previewPerfSession.mark(PreviewPerfMark.FVSDK_FULL_IMAGE_ON_LOAD);
    setLoaded('all');
    measure(event);
  };
  // Shared by both branches, so the img with the whole picture carries the ref in either. The flag
  // is undefined and not false, because React would write out data-is-loaded="false" and the style
  // matches on mere presence.
  const all = {
    ref: element,
    className: styles.picture,
    'data-testid': 'fv-sdk-img-preview-full-size',
    'data-is-loaded': loaded === 'all' || undefined,
    draggable: false,
    onLoad: takeAll,
    onError,
  };
  const { default_src: small, full_size_src: whole, src_set: candidates } = content;
  const video = content.motion_photo_video_src;
  return (
    <>
      {loaded === 'nothing' && hasKnownSize && (
        <div className={styles.spinner}>
          <ViewerLoading />
        </div>
      )}
      {hasKnownSize ? (
        <img {...all} alt={name} src={small} srcSet={candidates} sizes={`${viewportShare}vw`} />
      ) : (
        <>
          <img
            className={styles.picture}
            data-testid="fv-sdk-img-preview-thumbnail"
            data-is-hidden={loaded === 'nothing' || undefined}
            src={small}
            alt={name}
            aria-hidden={loaded === 'all'}
            draggable={false}
            onLoad={takeSmall}
            onError={onError}
          />
          <img {...all} alt={name} data-is-hidden={loaded !== 'all' || undefined} src={whole} />
        </>
      )}
      {props.isBare && props.fileInfo && small && video && (
        <MotionPhoto
          fileInfo={props.fileInfo}
          layerViewportScale={viewportShare}
          photoSrc={small}
          videoSrc={video}
          filename={name}
        />
      )}
      {props.renderOverlay && <div className={styles.overlay}>{props.renderOverlay()}</div>}
    </>
  );
}
