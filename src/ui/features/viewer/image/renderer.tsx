/*
 * Shows an image either as a plain picture for mobile web or as a zoomable view, over which an
 * editor or comments may lie. The addresses come from useImageSource, and a picture that fails to
 * load calls its onError, which may bring new ones and so another render. The size comes from the
 * metadata if that has one, otherwise from what the image layer measures. A measured size also
 * goes to the viewer store, where it stays until the preview goes or its key changes.
 */
import { useEffect, useMemo, useState } from 'react';
import { ZoomControls } from '../controls/zoom-controls.tsx';
import { handleOwnKeys } from '../keys/handle-own-keys.ts';
import { KeyboardBindings } from '../keys/keybinding-registry.tsx';
import { useZoomKeys } from '../keys/use-zoom-keys.ts';
import { PreviewPerfMark, previewPerfSession } from '../logging/preview-perf-session.ts';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import {
  BrandingBackgroundWrapper,
  BrandingLogoAndSocialsWrapper,
  ContentHeader,
} from '../preview/content-frame.tsx';
import { composeLayers } from '../preview/overlay-layers.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { imageSizeOf } from '../state/current-file-record.ts';
import { useActiveEditPlugin, usePluginActivationParams } from '../state/edit-plugin.ts';
import { isArchiveEntryKey } from '../state/preview-key.ts';
import { PreviewType } from '../state/preview-type.ts';
import { useViewerStore } from '../state/viewer-store.ts';
import * as styles from './image.css.ts';
import type { Size } from './image-fit.ts';
import { ImageLayer } from './image-layer.tsx';
import { ImageViewport } from './image-viewport.tsx';
import { useImageSource } from './use-image-source.ts';

/** A picture, as sharp as it is seen large. One that somebody has replaced begins anew: it may have another shape. */
export function Renderer(props: RendererProps) {
  // A new key makes React mount a new Picture. Without it, the addresses, the measured size and
  // the used-up renewal of the old picture would stay, as they are all set up on mount.
  return <Picture key={props.previewMetadata.size} {...props} />;
}

function Picture(props: RendererProps) {
  const { previewKey, previewMetadata, previewSessionId, featureConfig, fileMetadata } = props;
  // Counts once, the first time.
  previewPerfSession.mark(PreviewPerfMark.FVSDK_IMAGE_CONTAINER_START);
  const store = useViewerStore();
  const isEditing = useActiveEditPlugin() !== undefined;
  const activationParams = usePluginActivationParams();
  // Files in archives can't be changed.
  const overlay = isArchiveEntryKey(previewKey)
    ? undefined
    : (props.activeOverlayEditor ?? props.commentPlugin);
  const [measured, setMeasured] = useState<Size>();
  const { content, onError } = useImageSource(props);
  const report = useRenderSucceededReporter(previewSessionId, props.onRenderSucceeded);
  useLogDownloadStep(previewSessionId, true);
  useEffect(() => {
    previewPerfSession.mark(PreviewPerfMark.FVSDK_IMAGE_CONTAINER_MOUNT);
    // Takes the size out under the key it was stored with. As previewKey is a dependency, a change
    // of key clears the entry of the old file, not that of the new one.
    return () => store.set(imageSizeOf(previewKey), undefined);
  }, [store, previewKey]);
  const { width = 0, height = 0 } = previewMetadata.dimensions ?? {};
  // A size counts only if both sides are above zero: 90 by 0 is as good as none, and the measured
  // size is used. The memo keeps the same object while the numbers stay the same, even if the
  // metadata object is a new one.
  const known = useMemo(
    () => (width > 0 && height > 0 ? { width, height } : undefined),
    [width, height],
  );
  // These go to two places: the registry for keys pressed anywhere in the window, and the view's
  // own onKeyDown, which works even if the host has switched the shared keys off. A press handled
  // in the view is stopped there, so it doesn't zoom twice.
  const keys = useZoomKeys();
  // Happens when the metadata holds no image content. It has to stand below the hooks, because
  // React needs the same ones to run in each render.
  if (!content) return null;

  const name = fileMetadata.file_name;
  // Here the picture's own load event reports success. There are no zoom keys, overlay or measured
  // size on this path.
  if (featureConfig.mobile_web) {
    return (
      <ContentHeader header={props.branding.header}>
        <img
          className={styles.wholePicture}
          data-testid="fv-sdk-img-preview-full-size"
          src={content.full_size_src}
          alt={name}
          onLoad={report}
          onError={onError}
        />
      </ContentHeader>
    );
  }
  // Success is reported only now, when the layer has a size to tell. For a picture without known
  // dimensions, setMeasured also gives the viewport its size by a new render.
  const takeSize = (size: Size) => {
    setMeasured(size);
    store.set(imageSizeOf(previewKey), size);
    report();
  };
  return (
    <ContentHeader header={props.branding.header}>
      <KeyboardBindings name="preview_image" keyboardBindings={keys} />
      <BrandingBackgroundWrapper
        brandingBackground={props.branding.brandingBackground}
        isEditing={isEditing}
      >
        {/* biome-ignore lint/a11y/noStaticElementInteractions: keys of what is in it */}
        <div className={styles.view} onKeyDown={handleOwnKeys(keys)}>
          <ImageViewport
            previewKey={previewKey}
            name={name}
            size={known ?? measured}
            branding={
              <BrandingLogoAndSocialsWrapper
                brandingLogoAndSocials={props.branding.brandingLogoAndSocials}
                isEditing={isEditing}
              />
            }
            roomWidth={props.width}
            roomHeight={props.height}
          >
            {(viewportShare, viewportRef, scaleFactor) => {
              const imageLayer = (
                <ImageLayer
                  key="imageLayer"
                  content={content}
                  name={name}
                  viewportShare={viewportShare}
                  onError={onError}
                  hasKnownSize={known !== undefined}
                  isBare={!overlay}
                  fileInfo={props.fileInfo}
                  onMeasured={takeSize}
                  renderOverlay={props.renderOverlay}
                />
              );
              // Overlays need numbers from the start, so 0 by 0 stands in until the picture has
              // been measured.
              const dimensions = known ?? measured ?? { width: 0, height: 0 };
              return composeLayers({ imageLayer }, overlay, {
                previewType: PreviewType.Image,
                ui: { scaleFactor },
                layer: { dimensions, viewportRef },
                activationParams,
              });
            }}
          </ImageViewport>
          <ZoomControls />
        </div>
      </BrandingBackgroundWrapper>
    </ContentHeader>
  );
}
