/*
 * Draws the tile of the page's stack and, for a user who may edit, makes it the button of a
 * popover with an emoji tab and an upload tab. Both ways of changing the sign end in the same
 * close step, which hides the popover and gives the keyboard back to the tile. An emoji is sent
 * off after that step, while a picture closes the popover only once its upload has ended. The
 * chosen tab lives in a module-wide atom, so every instance of the popover shares it.
 */
import { atom, useAtom } from 'jotai';
import { useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { Tabs } from '#ui/design/tabs/tabs.tsx';
import {
  clearedEmoji,
  type EditedStack,
  emojiPickerCloseEvent,
  StackTile,
  useStackEventReporter,
  useUpdateStackEmoji,
  useUploadStackLogo,
} from '#ui/features/stacks/entry.ts';
import { EmojiPicker } from '../emoji/emoji-picker.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './icon-editor.css.ts';
import { StackImageUploadArea } from './stack-image-upload-area.tsx';

const emojiTab = 'stack-icon-emoji';
const uploadTab = 'stack-icon-upload';
/** The tab that was chosen last. */
const tabAtom = atom(emojiTab);

/** The sign of the page's stack, which opens what it can be changed to. */
export function StackIconPickerPopover({ edited }: { edited: EditedStack }) {
  const { t } = useTranslation();
  const { stack, mayEdit } = useStackPage();
  const triggerRef = useRef<HTMLButtonElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  // Comes from the atom instead of local state, so the choice outlasts this component, for
  // instance when the user goes to another stack and opens the popover there.
  const [tab, setTab] = useAtom(tabAtom);
  // Kept here because the upload hook and the upload area both need the same value.
  const [isUploading, setIsUploading] = useState(false);
  const updateEmoji = useUpdateStackEmoji(edited);
  const report = useStackEventReporter(stack);
  const uploadLogo = useUploadStackLogo({ stack, isUploading, setIsUploading });
  const icon = <StackTile stack={stack ?? {}} size={64} />;
  // Has to stay below the hooks: React needs the same hooks in each render, also when mayEdit
  // changes.
  if (!mayEdit) return <span className={styles.frame}>{icon}</span>;

  const change = (next: boolean) => {
    setIsOpen(next);
    // Only a close from the emoji tab is reported. Opening, or closing from the upload tab, ends
    // here.
    if (next || tab !== emojiTab) return;
    const where = { featureLine: 'stacks', actionSurfaceComponent: 'stack_header' };
    report(emojiPickerCloseEvent(where));
  };
  const close = () => {
    // Goes through change, so that a close after a choice is reported like one by the user.
    change(false);
    triggerRef.current?.focus({ preventScroll: true });
  };
  const choose = (value: string) => {
    // Doesn't wait for the update: the popover is gone while the emoji is still being stored. The
    // remove button takes this path too, with clearedEmoji as the value.
    close();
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
            <Tabs selectedTab={tab} onSelection={setTab}>
              <Tabs.Group aria-label={t('aria_emoji_button')}>
                <Tabs.Tab id={emojiTab}>{t('stack_icon_emoji_tab')}</Tabs.Tab>
                <Tabs.Tab id={uploadTab}>{t('stack_icon_upload_tab')}</Tabs.Tab>
              </Tabs.Group>
              <Tabs.Panel tabId={emojiTab} className={styles.panel}>
                <div className={styles.picker}>
                  <EmojiPicker value={stack?.stack_data?.emoji} onChoose={choose} />
                </div>
                <Button variant="borderless" onClick={() => choose(clearedEmoji)}>
                  {t('remove')}
                </Button>
              </Tabs.Panel>
              <Tabs.Panel tabId={uploadTab} className={styles.panel}>
                <StackImageUploadArea
                  isUploading={isUploading}
                  upload={uploadLogo}
                  onUploaded={close}
                />
              </Tabs.Panel>
            </Tabs>
          </Popover.Body>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
