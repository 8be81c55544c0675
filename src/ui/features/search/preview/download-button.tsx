import { useTranslation } from '#i18n/use-translation.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { isHavlundFileLink } from '#stack-model/link-titles.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Download } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { downloadImage } from '#ui/shell/state/download-image.ts';
import type { PageResult } from '../driver/page-result.ts';
import { downloadSharedLinkFile } from './download-shared-link-file.ts';

export interface DownloadButtonProps {
  result: PageResult;
  /** The picture that is shown, as a data address. Of files in other apps it is all that there is to save. */
  picture: string | undefined;
}

/** Saves the file among the user's downloads. Nothing where it can't be had. */
export function DownloadButton({ result: { url, title }, picture }: DownloadButtonProps) {
  const { t } = useTranslation();
  const isOwnFile = Boolean(url) && isHavlundFileLink(url ?? '');
  if (!isOwnFile && !picture) return null;
  const download = async () => {
    const { success } = isOwnFile
      ? await downloadSharedLinkFile(url ?? '', title)
      : await downloadImage(picture ?? '', withEnding(title, picture ?? ''));
    showSnackbar({ title: t(success ? 'download_started' : 'download_failed') });
  };
  return (
    <Button variant="opacity" size="small" onClick={() => void download()}>
      <UIIcon src={Download} size="small" />
      {t('download')}
    </Button>
  );
}

/** Titles of pictures in other apps may be mere words. */
function withEnding(title: string, picture: string): string {
  const [, kind = 'png'] = /^data:image\/(\w+)/.exec(picture) ?? [];
  return fileExtension(title) ? title : `${title}.${kind}`;
}
