/*
 * Renders the bar that makes a preview larger or smaller and fits it again. The scale it shows is
 * the percentage the user has chosen or, without one, the scale that the renderer has stored as
 * fitting. Its buttons ask nextZoomLevel whether there is a level left, as the step itself does,
 * so a button is disabled just when its step would change nothing.
 */
import { ZoomIn, ZoomOut } from 'lucide-react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { FloatingBar } from '#ui/design/floating-bar/floating-bar.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { nextZoomLevel, usePreviewScaleFactor, useSetZoom, useZoomStep } from './zoom.ts';
import * as styles from './zoom-controls.css.ts';

const ZoomInGlyph = createGlyph(ZoomIn);
const ZoomOutGlyph = createGlyph(ZoomOut);

/** Floats over the lower edge of a preview that can be made larger. */
export function ZoomControls() {
  const intl = useIntl();
  const { logUserAction } = useFileViewerContext();
  const scale = usePreviewScaleFactor();
  const step = useZoomStep();
  const setZoom = useSetZoom();
  // Without a scale there is no level to step from and no percentage to show.
  if (scale === undefined) return null;
  // From a fitting scale of 0.62, in goes to 0.75 and out to 0.5. The step then stores a fixed
  // percentage, which no longer follows the window.
  const zoom = (isIn: boolean) => {
    const action = isIn ? ViewerUserAction.ZoomIn : ViewerUserAction.ZoomOut;
    logUserAction(action, PreviewActionContext.PreviewContentMain);
    step(isIn);
  };
  // The button in the middle goes back to fitting. At a scale of 4 zooming in is disabled, at 0.25
  // zooming out.
  return (
    <FloatingBar aria-label={intl.formatMessage({ id: 'zoom', defaultMessage: 'Zoom' })}>
      <IconButton
        variant="borderless"
        iconSize={18}
        aria-label={intl.formatMessage({ id: 'zoom_out', defaultMessage: 'Zoom out' })}
        disabled={nextZoomLevel(scale, false) === undefined}
        onClick={() => zoom(false)}
      >
        <UIIcon src={ZoomOutGlyph} />
      </IconButton>
      <Button
        variant="borderless"
        className={styles.scale}
        title={intl.formatMessage({ id: 'zoom_to_fit', defaultMessage: 'Fit to window' })}
        onClick={() => setZoom({ zoomType: 'fitToPage' })}
      >
        {intl.formatNumber(scale, { style: 'percent' })}
      </Button>
      <IconButton
        variant="borderless"
        iconSize={18}
        aria-label={intl.formatMessage({ id: 'zoom_in', defaultMessage: 'Zoom in' })}
        disabled={nextZoomLevel(scale, true) === undefined}
        onClick={() => zoom(true)}
      >
        <UIIcon src={ZoomInGlyph} />
      </IconButton>
    </FloatingBar>
  );
}
