import { lazy, Suspense, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Upload } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import {
  clearedEmoji,
  type EditedStack,
  emojiPickerCloseEvent,
  StackTile,
  useStackEventReporter,
  useUpdateStackEmoji,
  useUploadStackLogo,
} from '#ui/features/stacks/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { chooseImage } from './choose-image.ts';
import * as styles from './icon-editor.css.ts';

/** The names of all emoji are large. */
const EmojiPicker = lazy(async () => ({
  default: (await import('../emoji/stack-emoji-picker.tsx')).StackEmojiPicker,
}));

/** The sign of the page's stack, which opens what it can be changed to. */
export function StackIconPickerPopover({ edited }: { edited: EditedStack }) {
  const { t } = useTranslation();
  const { stack, mayEdit } = useStackPage();
  const triggerRef = useRef<HTMLButtonElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  const [isUploading, setIsUploading] = useState(false);
  const updateEmoji = useUpdateStackEmoji(edited);
  const report = useStackEventReporter(stack);
  const uploadLogo = useUploadStackLogo({ stack, isUploading, setIsUploading });
  const icon = <StackTile stack={stack ?? {}} size={64} />;
  if (!mayEdit) return <span className={styles.frame}>{icon}</span>;

  const change = (next: boolean) => {
    setIsOpen(next);
    if (next) return;
    const where = { featureLine: 'stacks', actionSurfaceComponent: 'stack_header' };
    report(emojiPickerCloseEvent(where));
  };
  const choose = (value: string) => {
    change(false);
    triggerRef.current?.focus({ preventScroll: true });
    void updateEmoji(value);
  };
  return (
    <Popover
      open={isOpen}
      onToggle={change}
      placement="right-start"
      offsetDistance={8}
      closeOnOutsideClick
      spacing="medium"
      withMotion={popoverMotion}
    >
      <Popover.Trigger asChild>
        <StylelessButton
          ref={triggerRef}
          className={styles.frame}
          aria-label={t('aria_emoji_button')}
        >
          {icon}
        </StylelessButton>
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={t('aria_emoji_button')} maxWidth={344}>
          <Popover.Body>
            <div className={styles.picker}>
              <Suspense>
                <EmojiPicker value={stack?.stack_data?.emoji} onChoose={choose} />
              </Suspense>
            </div>
            <div className={styles.foot}>
              <Button
                variant="opacity"
                isLoading={isUploading}
                iconSize={16}
                withIconStart={<UIIcon src={Upload} />}
                onClick={async () => {
                  await uploadLogo(await chooseImage());
                  change(false);
                }}
              >
                {t('stack_icon_upload_button')}
              </Button>
              <Button variant="borderless" onClick={() => choose(clearedEmoji)}>
                {t('remove')}
              </Button>
            </div>
          </Popover.Body>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
