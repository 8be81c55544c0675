import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Dropzone } from '#ui/design/dropzone/dropzone.tsx';
import { Image } from '#ui/design/icons/glyphs.ts';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { chooseImage } from './choose-image.ts';
import * as styles from './stack-image-upload-area.css.ts';

export interface StackImageUploadAreaProps {
  upload: (file: File | undefined) => Promise<void>;
  /** The upload has ended, and the user still looks at the area. */
  onUploaded: () => void;
  isUploading: boolean;
}

/** Takes a picture for the stack, dropped or chosen. */
export function StackImageUploadArea({
  upload,
  onUploaded,
  isUploading,
}: StackImageUploadAreaProps) {
  const { t } = useTranslation();
  const isShown = useIsShown();
  const take = async (file: File | undefined) => {
    await upload(file);
    if (isShown.current) onUploaded();
  };
  return (
    <Dropzone
      className={styles.area}
      pictogram={Image}
      label={t('stack_icon_upload_area')}
      isUploading={isUploading}
      // The button's click reaches the area around it.
      withCTA={<Button variant="opacity">{t('stack_icon_upload_button')}</Button>}
      onClick={async () => take(await chooseImage())}
      onDrop={({ dataTransfer }) => void take(dataTransfer.files[0])}
    />
  );
}
