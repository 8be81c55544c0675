/*
 * Shows a button that opens the system's file chooser and hands the picked files to `onFiles`. The
 * hidden input is drawn beside the button because `chooseFiles` clicks that element and does
 * nothing without it.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Upload } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useFileChooser } from './use-file-chooser.tsx';

/** Lets the user pick files of this machine. */
export function UploadFileButton({ onFiles }: { onFiles: (files: File[]) => void }) {
  const { t } = useTranslation();
  const { chooseFiles, fileInput } = useFileChooser(onFiles);
  return (
    <>
      {fileInput}
      <Button variant="opacity" withIconStart={<UIIcon src={Upload} />} onClick={chooseFiles}>
        {t('compose_assistant_file_uploader_button_label')}
      </Button>
    </>
  );
}
