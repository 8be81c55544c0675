/*
 * Renders the button that starts and ends a slideshow. What it shows follows atoms in the viewer
 * store, which other controls read as well, so nothing is kept in the component. A click writes
 * the slideshow, pause and tool states together, then brings full screen in line with them.
 */
import { Presentation } from 'lucide-react';
import { useIntl } from 'react-intl';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { LogOut } from '#ui/design/icons/glyphs.ts';
import { PreviewType } from '../state/preview-type.ts';
import { useViewerStore, useViewerValue } from '../state/viewer-store.ts';
import { ToolbarIcon, type ToolbarIconProps } from './toolbar-icon.tsx';
import {
  areToolsHiddenAtom,
  isFullScreenPreviewAtom,
  isSlideshowActiveAtom,
  isSlideshowPausedAtom,
  useIsSlideshowOffered,
  useToggleFullScreen,
} from './tools-state.ts';

const SlideshowGlyph = createGlyph(Presentation);

export interface SlideShowButtonProps extends Pick<ToolbarIconProps, 'variant'> {
  previewType: PreviewType;
}

/** Shows one file after the other on all of the screen, and ends that. */
export function SlideShowButton({ variant, previewType }: SlideShowButtonProps) {
  const intl = useIntl();
  const isOffered = useIsSlideshowOffered();
  const isActive = useViewerValue(isSlideshowActiveAtom);
  const isFullScreen = useViewerValue(isFullScreenPreviewAtom);
  const toggle = useToggleSlideshow();
  // Only videos and images can start a slideshow. The check returns after the hooks, which have to
  // run in each render.
  const isShown = previewType === PreviewType.Video || previewType === PreviewType.Image;
  if (!isShown || !isOffered) return null;
  const label = isActive
    ? intl.formatMessage({ id: 'EIxINn', defaultMessage: 'Exit slideshow' })
    : intl.formatMessage({ id: 'APqiEA', defaultMessage: 'Slideshow' });
  return (
    <ToolbarIcon
      label={label}
      icon={isActive && isFullScreen ? LogOut : SlideshowGlyph}
      placement="bottom"
      variant={variant ?? 'transparent'}
      onClick={toggle}
    />
  );
}

function useToggleSlideshow(): () => void {
  const store = useViewerStore();
  const toggleFullScreen = useToggleFullScreen();
  return () => {
    // Read from the store at the click, not from the render, so the handler acts on the current
    // state.
    const isStarting = !store.get(isSlideshowActiveAtom);
    store.set(isSlideshowActiveAtom, isStarting);
    store.set(isSlideshowPausedAtom, false);
    // The controls of a slideshow are among those that float while the tools are hidden.
    store.set(areToolsHiddenAtom, isStarting);
    // The toggle takes no target, so it runs only if the two states differ: starting while full
    // screen is already on leaves it on.
    if (store.get(isFullScreenPreviewAtom) !== isStarting) toggleFullScreen();
  };
}
