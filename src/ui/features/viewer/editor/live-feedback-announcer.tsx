/*
 * Puts each change of an edit into words for screen readers. An effect compares the new edit with
 * the one before and reports the first difference it finds, in the order trim, flip, rotation,
 * crop. Flips go through announce, the others into the polite live region rendered here, which
 * shows the notice of saving instead while a save runs.
 */
import { useEffect, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { announce } from '#ui/design/announce/announce.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { formatMediaTime } from '../media/player/media-time.ts';
import type { Size } from './crop/crop-geometry.ts';
import type { EditState } from './edit-history.ts';

interface LiveFeedbackAnnouncerProps {
  edit: EditState;
  duration: number;
  film: Size;
  isSaving: boolean;
}

/** Tells those who don't see the picture what has just changed. */
export function LiveFeedbackAnnouncer({
  edit,
  duration,
  film,
  isSaving,
}: LiveFeedbackAnnouncerProps) {
  const intl = useIntl();
  const [message, setMessage] = useState('');
  const last = useRef(edit);
  useEffect(() => {
    const before = last.current;
    // Stored before the comparison, so that a later run caused only by duration, film or intl
    // finds no difference and says nothing.
    last.current = edit;
    if (before.trim.start !== edit.trim.start || before.trim.end !== edit.trim.end) {
      const defaultMessage = 'Trim range updated to {startTimeStamp} to {endTimeStamp}';
      const startTimeStamp = formatMediaTime(edit.trim.start, duration);
      const endTimeStamp = formatMediaTime(edit.trim.end, duration);
      const times = { startTimeStamp, endTimeStamp };
      // Flips are tested before rotation because a vertical flip changes both: mirroring and a
      // half turn together turn the picture upside down without a turn.
      setMessage(intl.formatMessage({ id: 'owWBS3', defaultMessage }, times));
    } else if (before.horizontalFlip !== edit.horizontalFlip) {
      // Two in a row have the same text, which a region that keeps its own wouldn't say again.
      announce(
        before.rotate === edit.rotate
          ? intl.formatMessage({ id: 'BMDf8I', defaultMessage: 'Flip horizontally' })
          : intl.formatMessage({ id: 'FrFlZp', defaultMessage: 'Flip vertically' }),
      );
    } else if (before.rotate !== edit.rotate) {
      const defaultMessage = 'Video rotated to {deg} degrees';
      setMessage(intl.formatMessage({ id: 'rWfLpE', defaultMessage }, { deg: edit.rotate }));
    } else if (JSON.stringify(before.crop) !== JSON.stringify(edit.crop)) {
      const defaultMessage = 'Video crop box updated with width: {width}, height: {height}';
      // Without a crop the whole film is kept, so removing the crop box reports the size of the
      // film.
      const { width, height } = edit.crop ?? film;
      setMessage(intl.formatMessage({ id: 'szsmS+', defaultMessage }, { width, height }));
    }
  }, [edit, duration, film, intl]);
  return (
    <div aria-live="polite" className={visuallyHidden}>
      {isSaving
        ? intl.formatMessage({
            id: 'Bp+pM2',
            defaultMessage: 'Saving in progress. Page will be redirected when saved successfully',
          })
        : message}
    </div>
  );
}
