import { Scissors } from 'lucide-react';
import { useState } from 'react';
import { useIntl } from 'react-intl';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { latePart } from '#ui/page/late-part.tsx';
import { ToolbarIcon } from '../controls/toolbar-icon.tsx';
import { ViewerUserAction } from '../logging/user-actions.ts';
import type { Player } from '../media/player/player.ts';
import { useMediaDuration } from '../media/player/player-events.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { waveformQuery } from '../queries/waveform-query.ts';
import { sharedLinkInfoAtom } from '../state/current-file.ts';
import type { CurrentFileRecord } from '../state/current-file-record.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { isArchiveEntryKey } from '../state/preview-key.ts';
import { useViewerValue } from '../state/viewer-store.ts';
import { CannotEditDialog } from './cannot-edit-dialog.tsx';
import { getEditBlockReason } from './edit-block-reason.ts';
import type { EditPageProps } from './edit-page.tsx';

const Cut = createGlyph(Scissors);
const EditPage = latePart<EditPageProps>(async () => (await import('./edit-page.tsx')).EditPage);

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
  const { isLoggedIn, logUserAction } = useFileViewerContext();
  const isShared = useViewerValue(sharedLinkInfoAtom) !== undefined;
  const duration = useMediaDuration(player);
  const [isOpen, setIsOpen] = useState(false);
  const { data: heights = [] } = waveformQuery.useQuery({ previewKey, previewMetadata });
  const { content } = previewMetadata;
  const isRecording = content?.['.tag'] === 'video' || content?.['.tag'] === 'audio';
  // Files in archives can't be changed, and nothing is saved for people without an account.
  if (!isRecording || !duration || !isLoggedIn || isArchiveEntryKey(previewKey)) return null;
  const isAudio = content['.tag'] === 'audio';
  const isTablet = /iPad|Tablet|Android(?!.*Mobile)/i.test(navigator.userAgent);
  const reason = getEditBlockReason(facts, file.size, file.name, isTablet);
  const close = () => setIsOpen(false);
  return (
    <>
      <ToolbarIcon
        size="small"
        label={intl.formatMessage({ id: 'edit_recording', defaultMessage: 'Edit' })}
        icon={Cut}
        onClick={() => {
          player.pause();
          setIsOpen(true);
          logUserAction(ViewerUserAction.EditStart, undefined, {
            actionSurface: isAudio ? 'audio_edit' : 'video_edit',
            eventState: 'start',
          });
        }}
      />
      {isOpen && reason && (
        <CannotEditDialog reason={reason} fileName={file.name} onClose={close} />
      )}
      {isOpen && !reason && (
        <EditPage
          {...{ file, duration, heights }}
          source={{ address: content.transcode_url ?? '', isAudio, label: file.name }}
          isReadOnly={isShared || fileMetadata.readOnly === true}
          film={{
            width: Number(facts.resolution_width) || player.videoWidth(),
            height: Number(facts.resolution_height) || player.videoHeight(),
          }}
          thumbnailsAddress={
            content['.tag'] === 'video' ? content.thumb_scrubber_vtt_url : undefined
          }
          onClose={close}
        />
      )}
    </>
  );
}
