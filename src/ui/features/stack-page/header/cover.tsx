/*
 * Shows the top of a stack's page as a colour with an optional picture over it, and lets those who
 * may edit change either. `StackCover` reads the stack from the page's context and decides what is
 * seen; `StackBannerControls` sends changes through the hooks of the stacks feature. A ready
 * colour is taken straight from the menu, while a colour of one's own and a picture each open a
 * second surface, whose state is kept beside the menu. Neither component holds a copy of the new
 * look: it shows once the context gives a changed stack.
 */
import { useEffect, useRef, useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { customColorIndex, hasPlainHeader, stackBannerUrl } from '#stack-model/stack.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Edit, Image, Trash, Upload } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { stackColors } from '#ui/design/stack-sign/stack-colors.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { RetryableImage } from '#ui/features/stack-sharing/entry.ts';
import {
  CustomStackColorSwatches,
  StackColorPalette,
  StackColorPicker,
  stackColorTheme,
  stackIconUpdateEvent,
  stacksActionEvent,
  useRemoveStackBanner,
  useStackEventReporter,
  useStacksV2Apis,
  useUpdateStackColorIndex,
  useUpdateStackCustomColor,
  useUploadStackBanner,
} from '#ui/features/stacks/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './cover.css.ts';
import { StackImageUploadArea } from './stack-image-upload-area.tsx';

/** The picture or the colour at the top of a stack's page. */
export function StackCover() {
  const { t } = useTranslation();
  const { stack, mayEdit } = useStackPage();
  // Keeps the address that failed instead of a flag, so a banner with another address is tried at
  // once, with nothing to reset.
  const [failedUrl, setFailedUrl] = useState<string>();
  const url = stackBannerUrl(stack);
  // Until the stack is there the cover counts as plain and has the subtle background. Below, `||
  // undefined` leaves the attribute out: React would write `false` as text, and the selector in
  // the styles would still match.
  const isPlain = !stack || hasPlainHeader(stack);
  return (
    <div
      className={styles.cover}
      data-is-plain={isPlain || undefined}
      style={inlineVars({ [styles.band]: bandOf(stack) })}
    >
      {url && url !== failedUrl && (
        <RetryableImage
          draggable={false}
          src={url}
          alt={t('stacks_banner_alt')}
          metricsContext="stack_detail_header_banner"
          fetchPriority="high"
          data-testid="stackBannerImage"
          className={styles.image}
          onError={() => {
            // Takes the picture away, so that the colour behind it shows instead of a broken
            // image.
            setFailedUrl(url);
            if (!hasCrashReporterClient()) return;
            const message = '[StackBlob] failed to load banner from url';
            crashReporterClient.captureMessage(message, 'error', {
              extra: { bannerUrl: url, area: 'stack_banner' },
            });
          }}
        />
      )}
      {stack && mayEdit && <StackBannerControls stack={stack} isPlain={isPlain} />}
    </div>
  );
}

/**
 * Gives one CSS value for both colour schemes, such as `light-dark(A, B)`, of which the browser
 * takes A in light and B in dark. Without a stack or an index it uses colour 0.
 */
function bandOf(stack: Stack | undefined): string {
  const { color_index = 0, custom_color } = stack?.stack_data ?? {};
  // A colour of the user's own has no entry to look up, so its shades are worked out from
  // `custom_color`. The theme's value has to be an object with `bright` and `dark`; for anything
  // else the result is an empty string.
  if (color_index === customColorIndex) {
    const band = stackColorTheme(color_index, custom_color).subtle.colors?.['Primary Surface'];
    return typeof band === 'object' ? `light-dark(${band.bright}, ${band.dark})` : '';
  }
  const { bright, dark } = stackColors(color_index);
  return `light-dark(${bright.band}, ${dark.band})`;
}

/**
 * Expects a stack that is loaded and that the user may edit, which `StackCover` checks before it
 * renders this.
 */
function StackBannerControls({ stack, isPlain }: { stack: Stack; isPlain: boolean }) {
  const { t } = useTranslation();
  // Serves as the anchor of both choosers and as the place to look for the menu's button. It is
  // null during the first render, but set by the time a choice renders this again with a chooser
  // open.
  const ref = useRef<HTMLDivElement>(null);
  const useV2 = useStacksV2Apis();
  const report = useStackEventReporter(stack);
  // Shared by the upload hook, the loading state of the menu's button and the upload area, so all
  // of them agree on whether a picture is under way.
  const [isUploading, setIsUploading] = useState(false);
  // Set when the swatches report a choice without a colour, which stands for a wish to mix one.
  // With a colour, that colour is saved directly.
  const [isChoosingColor, setIsChoosingColor] = useState(false);
  const [isChoosingImage, setIsChoosingImage] = useState(false);
  const upload = useUploadStackBanner({ stack, isUploading, setIsUploading });
  const setColorIndex = useUpdateStackColorIndex(stack);
  const setCustomColor = useUpdateStackCustomColor({ stack, useV2 });
  const removeCover = useRemoveStackBanner();
  const { color_index = 0, custom_color } = stack.stack_data ?? {};
  const reportAction = (stacksAction: string) =>
    report(stacksActionEvent({ stacksAction, featureLine: 'stacks' }));
  // One value for both choosers, so the effect below runs its cleanup when no chooser is open any
  // more.
  const isChoosing = isChoosingColor || isChoosingImage;
  useEffect(() => {
    // Only an open chooser registers the cleanup; otherwise the first render would take the focus.
    // The first button in the group is the one that opens the menu.
    if (!isChoosing) return;
    // The menu that led there is gone by then: its button has the keyboard again.
    return () => ref.current?.querySelector('button')?.focus();
  }, [isChoosing]);

  return (
    // biome-ignore lint/a11y/useSemanticElements: a set of fields would have a frame
    <div
      ref={ref}
      role="group"
      aria-label={t('upload_banner_button_container')}
      className={styles.buttons}
    >
      <Menu.Wrapper
        onToggle={({ isOpen }) => isOpen && reportAction('edit_stack_cover')}
        onSelection={(run) => typeof run === 'function' && run()}
      >
        {({ getTriggerProps, getContentProps }) => (
          <>
            <Button
              {...getTriggerProps()}
              size="small"
              isOnPicture
              iconSize={14}
              isLoading={isUploading}
              withIconStart={<UIIcon src={isPlain ? Image : Edit} />}
              data-testid={isPlain ? 'Stacks-addBannerButton' : 'Stacks-editBannerButton'}
            >
              {isPlain ? t('stack_banner_add_button') : t('stack_banner_edit_button')}
            </Button>
            <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={220}>
              <Menu.Segment>
                <StackColorPalette
                  colorIndex={color_index}
                  menuKey="COLOR"
                  onSelect={(index) => {
                    // The properties come from the stack as it was rendered, so the event
                    // describes it before the new colour.
                    report(
                      stackIconUpdateEvent({
                        ...stackAnalyticsProperties(stack),
                        actionSurfaceComponent: 'stack_header',
                        stackIconUpdate: 'regular',
                      }),
                    );
                    void setColorIndex(index);
                  }}
                />
                <CustomStackColorSwatches
                  colorIndex={color_index}
                  customHexColor={custom_color}
                  menuKey="CUSTOM_COLOR"
                  onSelect={(color) =>
                    color ? void setCustomColor(color) : setIsChoosingColor(true)
                  }
                />
              </Menu.Segment>
              <Menu.Segment>
                <Menu.ActionItem
                  value={() => setIsChoosingImage(true)}
                  withLeftAccessory={<UIIcon src={Upload} size="small" />}
                >
                  {t('stack_icon_upload_button')}
                </Menu.ActionItem>
              </Menu.Segment>
            </Menu.Content>
          </>
        )}
      </Menu.Wrapper>
      {!isPlain && (
        <Button
          size="small"
          isOnPicture
          iconSize={14}
          withIconStart={<UIIcon src={Trash} />}
          data-testid="Stacks-removeBannerButton"
          onClick={() => {
            // Reported on the click itself, whatever becomes of the removal.
            reportAction('remove_stack_cover');
            void removeCover(stack);
          }}
        >
          {t('stack_banner_remove_button')}
        </Button>
      )}
      <Popover
        open={isChoosingImage}
        onToggle={setIsChoosingImage}
        anchorEl={ref.current}
        placement="bottom-end"
        offsetDistance={8}
        spacing="medium"
        closeOnOutsideClick
        withMotion={popoverMotion}
      >
        <Popover.Overlay>
          <Popover.Content aria-label={t('stack_icon_upload_button')}>
            <StackImageUploadArea
              isUploading={isUploading}
              upload={upload}
              onUploaded={() => setIsChoosingImage(false)}
            />
          </Popover.Content>
        </Popover.Overlay>
      </Popover>
      <StackColorPicker
        open={isChoosingColor}
        anchorRef={ref}
        color={custom_color}
        onClose={() => setIsChoosingColor(false)}
        onSave={(color) => {
          // Closes without waiting for the update, which also hands the keyboard back to the
          // menu's button through the effect above.
          setIsChoosingColor(false);
          void setCustomColor(color);
        }}
      />
    </div>
  );
}
