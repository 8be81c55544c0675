/*
 * A toolbar button that saves the frame on screen as the film's thumbnail. A click reads the
 * player's position, sends it with the file's namespace and path, and waits for the answer. On
 * success the viewer's preview is renewed, and when the film was opened through a shared link, the
 * metadata of that link is fetched again too. Either outcome is logged and shown in a snackbar for
 * three seconds.
 */
import { ImageUp } from 'lucide-react';
import { useIntl } from 'react-intl';
import { firstValueFrom } from 'rxjs';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { hideSnackbar, showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { ToolbarIcon } from '../../controls/toolbar-icon.tsx';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import { renewPreview } from '../../queries/cached-preview.ts';
import { useSetCustomVideoThumbnail } from '../../queries/use-set-custom-video-thumbnail.ts';
import { sharedLinkInfoAtom } from '../../state/current-file.ts';
import type { CurrentFileRecord } from '../../state/current-file-record.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import type { PreviewKey } from '../../state/preview-key.ts';
import { useViewerValue } from '../../state/viewer-store.ts';
import type { ControlProps } from './video-control-toolbar.tsx';

const log = tagged('SetThumbnailButton');
/**
 * Made once for the module: a component created during a render would be a new type each time, and
 * React would mount it afresh.
 */
const Picture = createGlyph(ImageUp);

interface SetThumbnailButtonProps extends ControlProps {
  file: CurrentFileRecord | undefined;
  previewKey: PreviewKey;
}

/** Lets the picture on screen stand for the film in lists. */
export function SetThumbnailButton(props: SetThumbnailButtonProps) {
  const { player, logToolbarAction, file, previewKey } = props;
  const intl = useIntl();
  const link = useViewerValue(sharedLinkInfoAtom);
  const { custom_video_thumbnails } = useFileViewerContext().featureConfig;
  const setThumbnail = useSetCustomVideoThumbnail();
  // Saving needs both the namespace and the path, so without either, or with the feature not set
  // to 'ON', there is no button. The hooks stand above this return because React needs them in the
  // same order on each render.
  if (!file?.nsId || !file.fqPath || custom_video_thumbnails !== 'ON') return null;
  const save = async () => {
    // Read before the request is sent, so a film that plays on meanwhile doesn't change which
    // frame is saved. Without a position it's the start, 0.
    const thumbnailTimestamp = player.currentTime() ?? 0;
    const { success } = await setThumbnail({
      nsid: file.nsId,
      path: file.fqPath,
      thumbnailTimestamp,
    });
    if (success) {
      // Not awaited, so the log entry and the snackbar don't wait for the new picture.
      void renewPreview(previewKey);
      if (link) refreshPicture(link.url);
    }
    logToolbarAction(ViewerUserAction.SetThumbnail, { status: success ? 'success' : 'error' });
    showSnackbar({
      timeoutMs: 3000,
      title: success
        ? intl.formatMessage({ id: 'jr1bKJ', defaultMessage: 'Saved frame as new thumbnail' })
        : intl.formatMessage({
            id: '3A9ArE',
            defaultMessage: 'Failed to save frame as new thumbnail. Please try again.',
          }),
      buttons: [
        {
          label: intl.formatMessage({ id: 'vAvnIf', defaultMessage: 'Dismiss' }),
          onClick: () => hideSnackbar(),
        },
      ],
    });
  };
  return (
    <ToolbarIcon
      size="small"
      label={intl.formatMessage({
        id: 'ALfAHM',
        defaultMessage: 'Set this frame as a thumbnail',
      })}
      icon={Picture}
      onClick={() => void save()}
    />
  );
}

/** Lists that show the film get its new picture at once. */
function refreshPicture(url: string): void {
  // The promise is there only to start the request and to catch its failure; the answer itself is
  // dropped. A failure is logged as a warning and leaves the message about the saved frame as it
  // is.
  firstValueFrom(get('url-metadata').metadataForUrls([{ url }], { timeToLive: 0 })).catch(
    (error: unknown) => log.warnLocal('Lists keep the old picture of a film', error),
  );
}
