/*
 * Draws the toolbar button for cutting a recording and, once it is open, either the editor or a
 * dialog with the reason against it. The checks run in two steps: some recordings get no button at
 * all, while others get one that leads to the reason. The open state can already be true at the
 * first render because of the address, but nothing is drawn until the duration is known. The
 * editor reports back through callbacks, which close it, announce a cancellation or load the
 * replaced file into the player behind it.
 */
import { Scissors } from 'lucide-react';
import { useState } from 'react';
import { useIntl } from 'react-intl';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { latePart } from '#ui/page/late-part.tsx';
import { ToolbarIcon } from '../controls/toolbar-icon.tsx';
import { type Player, sourceOf } from '../media/player/player.ts';
import { useMediaDuration } from '../media/player/player-events.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { findRecording } from '../queries/find-recording.ts';
import { waveformQuery } from '../queries/waveform-query.ts';
import { sharedLinkInfoAtom } from '../state/current-file.ts';
import type { CurrentFileRecord } from '../state/current-file-record.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { isRecordingContent } from '../state/is-recording-content.ts';
import { isArchiveEntryKey } from '../state/preview-key.ts';
import { useViewerValue } from '../state/viewer-store.ts';
import { CannotEditModal } from './cannot-edit-modal.tsx';
import { getEditBlockReason, needsCodecUpdate } from './edit-block-reason.ts';
import type { EditUiProps } from './edit-ui.tsx';
import { editParameter } from './use-edit-mode-url-param.ts';

const Cut = createGlyph(Scissors);
/**
 * The editor's code is loaded by a dynamic import. Only its props type is imported at the top, and
 * that import vanishes in the build, so viewers who never cut don't load the editor along with the
 * button.
 */
const EditUi = latePart<EditUiProps>(async () => (await import('./edit-ui.tsx')).EditUi);

interface EditButtonProps extends Pick<RendererProps, 'previewKey' | 'previewMetadata'> {
  player: Player;
  file: CurrentFileRecord;
  fileMetadata: RendererProps['fileMetadata'];
  /** What the cloud has found in the file. */
  facts: Readonly<Record<string, unknown>>;
}

/** Opens the editor, or says why this recording can't be cut. */
export function EditButton(props: EditButtonProps) {
  const { player, file, fileMetadata, facts, previewKey, previewMetadata } = props;
  const intl = useIntl();
  const { isLoggedIn, optionalIOClients } = useFileViewerContext();
  const link = useViewerValue(sharedLinkInfoAtom);
  const duration = useMediaDuration(player);
  // Links that end like this lead into the editor. The window's own address is the router's.
  const [isOpen, setIsOpen] = useState(
    () =>
      URL.parse(link?.url ?? '')?.hash === '#edit' ||
      optionalIOClients.urlClient?.getQueryStringParameter(editParameter) === '1',
  );
  const [wasCanceled, setWasCanceled] = useState(false);
  // Stays an empty list as long as the query has no data, so the editor can open without waiting
  // for the heights.
  const { data: heights = [] } = waveformQuery.useQuery({ previewKey, previewMetadata });
  const { content } = previewMetadata;
  const isRecording = isRecordingContent(content);
  // Files in archives can't be changed, and nothing is saved for people without an account.
  if (!isRecording || !duration || !isLoggedIn || isArchiveEntryKey(previewKey)) return null;
  const isAudio = content['.tag'] === 'audio';
  // Android counts as a tablet only when no "Mobile" follows it, as phones name both. "Android 14;
  // Mobile" fails the lookahead and is no tablet.
  const isTablet = /iPad|Tablet|Android(?!.*Mobile)/i.test(navigator.userAgent);
  // Worked out at each render, and exactly one of the two dialogs below depends on it: a reason
  // shows the message, undefined lets the editor open.
  const reason = getEditBlockReason(facts, file.size, file.name, isTablet);
  const close = () => setIsOpen(false);
  // Asks for the address anew, since the content of the file has changed. The viewer may have gone
  // on while the request ran, so a disposed player must not be touched after the await.
  const showReplaced = async () => {
    const address = await findRecording(previewKey);
    if (address && !player.isDisposed()) player.src(sourceOf(address));
  };
  return (
    <>
      <ToolbarIcon
        size="small"
        label={intl.formatMessage({ id: 'edit_recording', defaultMessage: 'Edit' })}
        icon={Cut}
        onClick={() => {
          // The editor plays the recording in a player of its own, so this one has to be silent
          // before it opens.
          player.pause();
          // Empties the live region below. Without this its text would stay the same at a second
          // cancellation, and a screen reader would have no change to announce.
          setWasCanceled(false);
          setIsOpen(true);
        }}
      />
      {isOpen && reason && <CannotEditModal reason={reason} fileName={file.name} onClose={close} />}
      {isOpen && !reason && (
        <EditUi
          file={file}
          duration={duration}
          timeRange={fileMetadata.timeRange}
          heights={heights}
          previewKey={previewKey}
          source={{ address: content.transcode_url ?? '', isAudio, label: file.name }}
          isReadOnly={link !== undefined || fileMetadata.readOnly === true}
          film={{
            width: Number(facts.resolution_width) || player.videoWidth(),
            height: Number(facts.resolution_height) || player.videoHeight(),
          }}
          thumbnailsAddress={
            content['.tag'] === 'video' ? content.thumb_scrubber_vtt_url : undefined
          }
          willChangeCodec={needsCodecUpdate(facts.codec)}
          onCancel={() => {
            setWasCanceled(true);
            close();
          }}
          onReplaced={() => void showReplaced()}
          onSaved={close}
        />
      )}
      <span aria-live="polite" className={visuallyHidden}>
        {wasCanceled &&
          intl.formatMessage({ id: 'fwMFO5', defaultMessage: 'File Editing has been canceled' })}
      </span>
    </>
  );
}
