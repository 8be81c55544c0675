import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Dropzone } from '#ui/design/dropzone/dropzone.tsx';
import { Image } from '#ui/design/icons/glyphs.ts';
import { chooseImage } from './choose-image.ts';
import * as styles from './stack-image-upload-area.css.ts';

export interface StackImageUploadAreaProps {
  upload: (file: File | undefined) => void;
  isUploading: boolean;
}

/** Takes a picture for the stack, dropped or chosen. */
export function StackImageUploadArea({ upload, isUploading }: StackImageUploadAreaProps) {
  const { t } = useTranslation();
  return (
    <Dropzone
      className={styles.area}
      pictogram={Image}
      label={t('stack_icon_upload_area')}
      isUploading={isUploading}
      // Its click reaches the area around it.
      withCTA={<Button variant="opacity">{t('stack_icon_upload_button')}</Button>}
      onClick={async () => upload(await chooseImage())}
      onDrop={({ dataTransfer }) => upload(dataTransfer.files[0])}
    />
  );
}
