/*
 * Draws the toolbar button that shows, hides or first generates captions. The transcript query
 * tells whether there are any; if so, the recording's content goes to the hook that adds tracks to
 * the player, and a click switches the first track. If the transcript is missing and the user may
 * have it made, the click starts the mutation instead, and the captions are shown once their
 * tracks have arrived. Whether they are shown is held both in the track's mode and in state here,
 * and one function changes the two together.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { Transcript } from '#ui/design/icons/glyphs.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { ToolbarIcon } from '../../controls/toolbar-icon.tsx';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import { PreviewFetchError } from '../../queries/fetch-outcome.ts';
import { useTranscribeMediaMutation } from '../../queries/transcribe-media.ts';
import { transcriptQuery } from '../../queries/transcript-query.ts';
import { sharedLinkInfoAtom } from '../../state/current-file.ts';
import { useCurrentFileRecord } from '../../state/current-file-record.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import { isRecordingContent } from '../../state/is-recording-content.ts';
import type { PreviewKey } from '../../state/preview-key.ts';
import type { PreviewState } from '../../state/preview-state.ts';
import { useViewerValue } from '../../state/viewer-store.ts';
import type { ControlProps } from '../controls/video-control-toolbar.tsx';
import { usePlayerValue } from '../player/player-events.ts';
import { readAudioTracks, readSubtitleTracks } from '../player/read-tracks.ts';
import { useCaptionTracks } from './use-caption-tracks.ts';

interface ClosedCaptionsButtonProps extends ControlProps {
  previewKey: PreviewKey;
  previewMetadata: PreviewState;
}

/** Nobody has listened to the recording yet. */
function isTranscriptMissing(error: unknown): boolean {
  // Only a 404 counts. A query that failed for another reason, say with a 500, doesn't lead to an
  // offer to generate.
  return error instanceof PreviewFetchError && error.statusCode === 404;
}

/**
 * The second is also triggered by the control that picks the sound track, after it has enabled the
 * new one.
 */
const trackEvents = ['loadedmetadata', 'audiotrackchange'];

/** Shows what is said over the picture. */
export function ClosedCaptionsButton(props: ClosedCaptionsButtonProps) {
  const { player, logToolbarAction, previewKey, previewMetadata } = props;
  const intl = useIntl();
  const { content } = previewMetadata;
  const isRecording = isRecordingContent(content);
  const permission = isRecording ? content.transcript_permission?.['.tag'] : undefined;
  const cc_opt_in = String(permission === 'opted_in');
  const { isLoggedIn: isTranscriptEditEnabled, optionalIOClients } = useFileViewerContext();
  const fileId = useCurrentFileRecord()?.fileId;
  const sharedLinkUrl = useViewerValue(sharedLinkInfoAtom)?.url;
  const transcript = transcriptQuery.useQuery({
    previewKey,
    previewMetadata,
    isTranscriptEditEnabled,
  });
  const hasCaptions = (transcript.data?.segments.length ?? 0) > 0;
  const [isShown, setIsShown] = useState(false);
  // The content is held back until the transcript has a segment, because the hook adds tracks as
  // soon as it is given content.
  const hasTracks = useCaptionTracks(player, isRecording && hasCaptions ? content : undefined);
  const generation = useTranscribeMediaMutation(previewKey);
  // All five must hold. A failed generation withdraws the offer, which leaves the button disabled
  // and labelled as unavailable.
  const canGenerate =
    optionalIOClients.flowsClient !== undefined &&
    isTranscriptEditEnabled &&
    permission === 'opted_in' &&
    isTranscriptMissing(transcript.error) &&
    !generation.isError;
  const isAvailable = hasCaptions || canGenerate;
  // Captions were made of the first track; others say something else.
  const matchesSound = usePlayerValue(player, trackEvents, () => {
    // With no track or a single one there is nothing to mix up, so captions match. From two on,
    // the first must be the enabled one.
    const tracks = readAudioTracks(player);
    return tracks.length < 2 || tracks[0]?.enabled === true;
  });

  const toggle = (): boolean => {
    // Without a track the result is false whatever was shown before, so state can't claim captions
    // that the player doesn't have.
    const [track] = readSubtitleTracks(player);
    const isNowShown = track !== undefined && track.mode !== 'showing';
    if (track) track.mode = isNowShown ? 'showing' : 'disabled';
    setIsShown(isNowShown);
    logToolbarAction(ViewerUserAction.ToggleClosedCaptions, {
      cc_opt_in,
      cc_shown: String(isNowShown),
    });
    return isNowShown;
  };
  // Lets the effect below call the newest function without depending on it, which would run that
  // effect after each render. This one is declared first, so the ref is fresh when the next effect
  // runs.
  const latestToggle = useRef(toggle);
  useEffect(() => {
    latestToggle.current = toggle;
  });
  // Hides the captions when the user moves to another sound track. They don't come back by
  // themselves when the first track is chosen again.
  useEffect(() => {
    if (isShown && !matchesSound) latestToggle.current();
  }, [isShown, matchesSound]);
  const isMissing = !transcript.isPending && !isAvailable;
  // Survives renders, so the report is sent at most once while the button is mounted, even if
  // `cc_opt_in` changes later.
  const wasReported = useRef(false);
  useEffect(() => {
    if (!isMissing || wasReported.current) return;
    wasReported.current = true;
    logToolbarAction(ViewerUserAction.ClosedCaptionsUnavailable, { cc_opt_in });
  }, [isMissing, logToolbarAction, cc_opt_in]);

  const showOrHide = () => {
    // The toggle logs an action of its own first; this adds the success of the click with the
    // state it led to.
    const new_cc_state_open = String(latestToggle.current());
    logToolbarAction(ViewerUserAction.ClosedCaptionsClickSuccess, { cc_opt_in, new_cc_state_open });
  };
  // Captions that the user has asked for come a moment after they are made.
  const [isAwaited, setIsAwaited] = useState(false);
  const showAwaited = useEffectEvent(showOrHide);
  useEffect(() => {
    // Either can come first, so both are waited for. The flag is cleared before showing; left set,
    // a later change of the tracks would toggle the captions again.
    if (!isAwaited || !hasTracks) return;
    setIsAwaited(false);
    showAwaited();
  }, [isAwaited, hasTracks]);
  const generate = async () => {
    const request = { previewKey, previewMetadata, fileId, sharedLinkUrl };
    if (await generation.mutateAsync(request)) setIsAwaited(true);
    else showOrHide();
  };

  // Stands below all hooks, as React needs them called in the same order on each render.
  if (generation.isLoading) {
    const defaultMessage = 'Generating closed captions';
    const label = intl.formatMessage({ id: 'tL0upr', defaultMessage });
    return (
      <Tooltip title={label} ariaDescription="">
        <Spinner size="small" aria-valuetext={label} />
      </Tooltip>
    );
  }
  // The first reason that applies wins. With two sound tracks, the second enabled and captions
  // still to be generated, the label speaks of the audio track, not of generating.
  const message = () => {
    if (!isAvailable) return { id: 'nXr+Jh', defaultMessage: 'Closed captions unavailable' };
    if (!matchesSound) {
      const defaultMessage = 'Closed captions are unavailable on this audio track';
      return { id: 'ezjjId', defaultMessage };
    }
    if (!hasCaptions) return { id: 'IEkJie', defaultMessage: 'Generate closed captions' };
    return isShown
      ? { id: 'zi/Kmx', defaultMessage: 'Turn off closed captions' }
      : { id: 'wydbYi', defaultMessage: 'Turn on closed captions' };
  };
  return (
    <ToolbarIcon
      size="small"
      label={intl.formatMessage(message())}
      icon={Transcript}
      isOn={isShown}
      disabled={!isAvailable || !matchesSound}
      onClick={() => {
        // The state before the click; `new_cc_state_open` carries the one after it.
        const fields = { cc_opt_in, cc_state_open: String(isShown) };
        logToolbarAction(ViewerUserAction.ClosedCaptionsClick, fields);
        if (hasCaptions) showOrHide();
        else void generate();
      }}
    />
  );
}
