import { ImageUp } from 'lucide-react';
import { useIntl } from 'react-intl';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { hideSnackbar, showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { ToolbarIcon } from '../../controls/toolbar-icon.tsx';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import { useSetCustomVideoThumbnail } from '../../queries/use-set-custom-video-thumbnail.ts';
import type { CurrentFileRecord } from '../../state/current-file-record.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import type { ControlProps } from './control-toolbar.tsx';

const Picture = createGlyph(ImageUp);

interface SetThumbnailButtonProps extends ControlProps {
  file: CurrentFileRecord | undefined;
}

/** Lets the picture on screen stand for the film in lists. */
export function SetThumbnailButton({ player, logToolbarAction, file }: SetThumbnailButtonProps) {
  const intl = useIntl();
  const { custom_video_thumbnails } = useFileViewerContext().featureConfig;
  const setThumbnail = useSetCustomVideoThumbnail();
  if (!file?.nsId || !file.fqPath || custom_video_thumbnails !== 'ON') return null;
  const save = async () => {
    const thumbnailTimestamp = player.currentTime() ?? 0;
    const { success } = await setThumbnail({
      ...{ nsid: file.nsId, path: file.fqPath },
      thumbnailTimestamp,
    });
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
