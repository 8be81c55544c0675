import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { stackLogoUrl } from '#stack-model/stack.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Upload } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import {
  clearedEmoji,
  type EditedStack,
  StackIcon,
  stackIconGlyphs,
  useUpdateStackEmoji,
  useUploadStackLogo,
} from '#ui/features/stacks/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { chooseImage } from './choose-image.ts';
import { emojiGroups } from './emoji-list.ts';
import * as styles from './icon-editor.css.ts';

/** The sign of the page's stack, which opens what it can be changed to. */
export function StackIconEditor({ edited }: { edited: EditedStack }) {
  const { t } = useTranslation();
  const { stack, mayEdit } = useStackPage();
  const [isOpen, setIsOpen] = useState(false);
  const [isUploading, setIsUploading] = useState(false);
  const updateEmoji = useUpdateStackEmoji(edited);
  const uploadLogo = useUploadStackLogo({ stack, isUploading, setIsUploading });
  const { color_index, custom_color, emoji } = stack?.stack_data ?? {};

  const icon = (
    <StackIcon
      size={64}
      colorIndex={color_index}
      customColor={custom_color}
      emoji={emoji}
      iconUrl={stackLogoUrl(stack)}
    />
  );
  if (!mayEdit) return <span className={styles.frame}>{icon}</span>;

  const choose = (value: string) => {
    setIsOpen(false);
    void updateEmoji(value);
  };
  return (
    <Popover
      open={isOpen}
      onToggle={setIsOpen}
      placement="right-start"
      offsetDistance={8}
      closeOnOutsideClick
      spacing="medium"
      withMotion={popoverMotion}
    >
      <Popover.Trigger asChild>
        <StylelessButton className={styles.frame} aria-label={t('aria_emoji_button')}>
          {icon}
        </StylelessButton>
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={t('aria_emoji_button')} maxWidth={336}>
          <Popover.Body>
            <div className={styles.choices}>
              <div className={styles.group}>
                {[...stackIconGlyphs].map(([name, glyph]) => (
                  <StylelessButton
                    key={name}
                    className={styles.choice}
                    aria-label={name.replace(/^tvm\./, '').replace(/(?:Fill|Line)$/, '')}
                    aria-pressed={name === emoji}
                    onClick={() => choose(name)}
                  >
                    <UIIcon src={glyph} width={20} height={20} />
                  </StylelessButton>
                ))}
              </div>
              {emojiGroups.map((group) => (
                <div key={group[0]} className={styles.group}>
                  {group.map((one) => (
                    <StylelessButton
                      key={one}
                      className={styles.choice}
                      aria-pressed={one === emoji}
                      onClick={() => choose(one)}
                    >
                      {one}
                    </StylelessButton>
                  ))}
                </div>
              ))}
            </div>
            <div className={styles.foot}>
              <Button
                variant="opacity"
                isLoading={isUploading}
                iconSize={16}
                withIconStart={<UIIcon src={Upload} />}
                onClick={async () => {
                  await uploadLogo(await chooseImage());
                  setIsOpen(false);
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
