/*
 * Renders the bar that leads through a running slideshow: back, pause, forward and the time for
 * each file. While no slideshow is active, the button that starts one stands in its place. The
 * parts share their state through atoms in the viewer store, not through props. Pausing or picking
 * a duration therefore just writes an atom, from which slideshowIntervalAtom works out when the
 * next file is due.
 */
import { SkipBack, SkipForward } from 'lucide-react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Pause, Play } from '#ui/design/icons/glyphs.ts';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { useFileFlipActions } from '../state/file-actions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { PreviewType } from '../state/preview-type.ts';
import { useSetViewerValue, useViewerValue } from '../state/viewer-store.ts';
import { SlideShowButton } from './slideshow-button.tsx';
import { ToolbarIcon } from './toolbar-icon.tsx';
import {
  isSlideshowActiveAtom,
  isSlideshowDurationLockedAtom,
  isSlideshowPausedAtom,
  slideshowDurationMsAtom,
  slideshowDurations,
  useIsSlideshowOffered,
} from './tools-state.ts';

const Previous = createGlyph(SkipBack);
const Next = createGlyph(SkipForward);
const where = PreviewActionContext.Slideshow;

/**
 * Errors are among them so that the bar stays when a file fails and the user can still move past
 * it.
 */
const shownTypes: ReadonlySet<PreviewType> = new Set([
  ...[PreviewType.Video, PreviewType.Image, PreviewType.Error],
]);

/** Leads through a slideshow. A file that can't be shown doesn't end it. */
export function SlideshowControls({ previewType }: { previewType: PreviewType }) {
  const intl = useIntl();
  const isOffered = useIsSlideshowOffered();
  const { flipToNextSlideshowFile, flipToPreviousSlideshowFile } = useFileFlipActions();
  // Comes before the checks below because the start button makes its own, with a narrower set of
  // types: it doesn't show for an error.
  if (!useViewerValue(isSlideshowActiveAtom)) {
    return <SlideShowButton variant="borderless" previewType={previewType} />;
  }
  if (!isOffered || !shownTypes.has(previewType)) return null;
  return (
    <>
      <ToolbarIcon
        variant="borderless"
        icon={Previous}
        label={intl.formatMessage({
          id: 'gMA39w',
          defaultMessage: 'Navigate to the previous slideshow file',
        })}
        onClick={() => flipToPreviousSlideshowFile(where)}
      />
      <PauseButton previewType={previewType} />
      <ToolbarIcon
        variant="borderless"
        icon={Next}
        label={intl.formatMessage({
          id: '/Bi0z4',
          defaultMessage: 'Navigate to the next slideshow file',
        })}
        onClick={() => flipToNextSlideshowFile(where)}
      />
      <DurationMenu isDisabled={previewType === PreviewType.Error} />
    </>
  );
}

/**
 * Flips the shared pause flag and stops no timer itself. With the flag set, the interval is
 * undefined; once cleared, it's the chosen duration again, such as 5000.
 */
function PauseButton({ previewType }: { previewType: PreviewType }) {
  const intl = useIntl();
  const { logUserAction } = useFileViewerContext();
  const isPaused = useViewerValue(isSlideshowPausedAtom);
  const setPaused = useSetViewerValue(isSlideshowPausedAtom);
  // For a video or an error the button is disabled, but the flag keeps its value, so a slideshow
  // paused at an image is still paused at the next one.
  const isVideo = previewType === PreviewType.Video;
  return (
    <ToolbarIcon
      variant="borderless"
      disabled={isVideo || previewType === PreviewType.Error}
      icon={isPaused && !isVideo ? Play : Pause}
      label={
        isPaused
          ? intl.formatMessage({ id: 'iooQK2', defaultMessage: 'Play' })
          : intl.formatMessage({ id: 'NJcnxO', defaultMessage: 'Pause' })
      }
      onClick={() => {
        const { SlideshowPlay, SlideshowPause } = ViewerUserAction;
        // The value is the one from before the click: a paused slideshow logs a play.
        logUserAction(isPaused ? SlideshowPlay : SlideshowPause, where);
        setPaused(!isPaused);
      }}
    />
  );
}

function DurationMenu({ isDisabled }: { isDisabled: boolean }) {
  const intl = useIntl();
  const { logUserAction } = useFileViewerContext();
  const current = useViewerValue(slideshowDurationMsAtom);
  const setDuration = useSetViewerValue(slideshowDurationMsAtom);
  const isLocked = useViewerValue(isSlideshowDurationLockedAtom);
  // The atoms hold milliseconds and the menu shows seconds: 15000 is divided by 1000 and reads "15
  // seconds" in English.
  const items = slideshowDurations.map((duration) => ({
    key: String(duration),
    title: intl.formatNumber(duration / 1000, {
      style: 'unit',
      unit: 'second',
      unitDisplay: 'long',
    }),
    selected: duration === current,
    onClick: () => {
      logUserAction(ViewerUserAction.SlideshowDurationChanged, where);
      // Leaves the pause flag alone: a paused slideshow takes the new time but stays paused.
      setDuration(duration);
    },
  }));
  return (
    <DropdownMenu
      minWidth={140}
      onToggle={(isOpen) => {
        // Closing the menu calls this too, and isn't logged.
        if (isOpen) logUserAction(ViewerUserAction.SlideshowDurationDropdownOpened, where);
      }}
      config={{ sections: [items] }}
      anchor={
        <Button
          variant="borderless"
          withDropdownIcon
          disabled={isDisabled || isLocked}
          aria-label={intl.formatMessage({
            id: '+pK+N8',
            defaultMessage: 'Duration Dropdown menu',
          })}
        >
          {intl.formatMessage({ id: 'Dady56', defaultMessage: 'Duration' })}
        </Button>
      }
    />
  );
}
