/*
 * Offers the download and the copies that the host's config allows, as one plain button or as a
 * split button with a menu. PreviewDownloadButton decides whether anything is shown;
 * DownloadMenuButton builds a single list of actions and picks the form by its length. Each action
 * calls the file system client and logs with the error page as its context.
 */
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { SplitButton } from '#ui/design/button/split-button.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import type { FileConfig } from '../preview/renderer-props.ts';
import { downloadBlockingEntriesAtom } from '../state/file-actions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { useViewerValue } from '../state/viewer-store.ts';

const where = PreviewActionContext.PreviewError;

/** Gets the file itself, or a copy of it, as far as the host allows. */
export function PreviewDownloadButton({ fileConfig }: { fileConfig: FileConfig }) {
  // Without a download_button config the switch is undefined, and nothing is drawn.
  const { enable_download_button, ...allowed } = fileConfig.download_button ?? {};
  // One blocking entry is enough, whatever the config allows.
  const isBlocked = useViewerValue(downloadBlockingEntriesAtom).length > 0;
  return enable_download_button && !isBlocked ? <DownloadMenuButton {...allowed} /> : null;
}

type DownloadMenuButtonProps = Omit<
  NonNullable<FileConfig['download_button']>,
  'enable_download_button'
>;

function DownloadMenuButton(props: DownloadMenuButtonProps) {
  const { can_download: canDownload = false, copy_targets: copyTargets = [] } = props;
  const intl = useIntl();
  const { logUserAction, optionalIOClients } = useFileViewerContext();
  const { fileSystemClient } = optionalIOClients;
  const title = intl.formatMessage({ id: 'Mran8D', defaultMessage: 'Download' });
  const download = () => {
    fileSystemClient?.downloadFile();
    logUserAction(ViewerUserAction.Download, where);
  };
  // The attempt is logged at once; whether the user confirms or cancels is logged later, through
  // the two callbacks.
  const copy = (role: string | undefined) => {
    fileSystemClient?.copyToHavlund({
      role,
      logModalConfirm: () => logUserAction(ViewerUserAction.SaveToHavlundApprove, where),
      logModalCancel: () => logUserAction(ViewerUserAction.SaveToHavlundCancel, where),
    });
    logUserAction(ViewerUserAction.SaveToHavlund, where);
  };
  // The download comes first, then the copies in the host's order. A copy's text is also its key,
  // so the texts have to differ from each other.
  const items = [
    ...(canDownload ? [{ key: 'download', text: title, isDisabled: false, run: download }] : []),
    ...copyTargets.map(({ text, isDisabled = false, role }) => ({
      key: text,
      text,
      isDisabled,
      run: () => copy(role),
    })),
  ];
  const [only, ...others] = items;
  // A single action needs no menu: a download without copy targets gives one "Download" button,
  // and one copy target without a download gives a button with that copy's text.
  if (only && others.length === 0) {
    return (
      <Button variant="outline" disabled={only.isDisabled} onClick={only.run}>
        {only.text}
      </Button>
    );
  }
  return (
    <SplitButton
      disabled={!canDownload}
      onClick={download}
      menuLabel={intl.formatMessage({ id: 'zeKy1a', defaultMessage: 'More download options' })}
      renderMenu={() =>
        items.map(({ key, text, isDisabled, run }) => (
          <Menu.ActionItem key={key} value={key} disabled={isDisabled} onClick={run}>
            {text}
          </Menu.ActionItem>
        ))
      }
    >
      {title}
    </SplitButton>
  );
}
