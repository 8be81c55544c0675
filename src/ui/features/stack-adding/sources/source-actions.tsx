/*
 * Offers copying, opening and adding to a stack for one source of an answer. The address goes
 * through `toWebLink` first, and the actions work on what that returns; without a result nothing
 * is drawn. The menu's items carry functions as their values, and selecting one runs it. Each
 * action reports its event through `report`, which fills in the properties they share.
 */
import { useAtomValue } from 'jotai';
import { type MouseEvent, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Copy, External, More, Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { addLinkToStackAtom } from '#ui/features/omnibox/entry.ts';
import { resultCopyEvent, resultLaunchEvent } from '#ui/features/results/entry.ts';
import { answerSourceToStackEvent, type StackEventBuilder } from '#ui/features/stacks/entry.ts';
import { chatOriginOf } from '#ui/page/compose-analytics/chat-origin.ts';
import { copyText } from '#ui/page/copy-text.ts';
import { toWebLink } from '../links/web-link.ts';
import * as styles from './source-actions.css.ts';

/** Something that an answer of the assistant draws on or shows. */
export interface AnswerSource {
  /**
   * Null and undefined are treated like an empty address.
   */
  url?: string | null | undefined;
  title?: string | undefined;
  /**
   * Goes into analytics only, as `resultUuid`.
   */
  uuid?: string | undefined;
  brandedType?: string | null | undefined;
  id3p?: string | null | undefined;
}

export interface SourceActionsProps {
  source: AnswerSource;
  /** Pictures get a button of their own for copying: they have the room. */
  isImage?: boolean;
  /** The conversation that the answer is in, for analytics. */
  conversationId?: string | undefined;
}

/**
 * What can be done with a source. Stands in the corner of an element with a position of its own, and
 * shows while that is pointed at or has the keyboard.
 */
export function SourceActions({ source, isImage = false, conversationId }: SourceActionsProps) {
  const { t } = useTranslation();
  // Mirrors the menu's state, so that the actions stay visible while it is open, even when the
  // pointer has left the card.
  const [isOpen, setIsOpen] = useState(false);
  // Empty unless something on the page takes links for stacks; the menu then leaves out that item.
  const stacks = useAtomValue(addLinkToStackAtom);
  const { reportQepEvent } = useAnalytics();
  const { title = '', uuid, brandedType, id3p } = source;
  const url = toWebLink(source.url ?? '');
  // Has to come after the hooks: a source can lose its usable address between renders, and React
  // needs the same hooks to run each time.
  if (!url) return null;

  // Takes the builder instead of a finished event, so the shared properties are put together in
  // one place.
  const report = (event: StackEventBuilder) => {
    // The chat's origin is spread first, so the properties named below win where both have the
    // same key.
    const properties = {
      ...chatOriginOf(conversationId),
      featureLine: 'assist',
      actionSurfaceComponent: 'llm_refs',
      resultUuid: uuid,
      conversationId,
      veskActionSurface: 'conversation_page',
      ...(isImage && { fileTypeCategory: 'image' }),
    };
    reportQepEvent(event(properties));
  };
  async function copy() {
    // Reports only when `copyText` answers that it worked. The fallback is for the type checker,
    // which doesn't carry the check for a missing `url` into function declarations; the same goes
    // for the other two actions.
    if (await copyText(url ?? '')) report(resultCopyEvent);
  }
  function open() {
    // Nothing is awaited here: the launch is reported as soon as the call returns.
    openExternalUrl(url ?? '');
    report(resultLaunchEvent);
  }
  function addToStack() {
    // Optional ids are added only when they hold something. A source with a null `brandedType` and
    // `id3p` "id" gives a link with `id_3p` and no `branded_type` key at all.
    const link = {
      url: url ?? '',
      metadata_title: title,
      ...(brandedType && { branded_type: brandedType }),
      ...(id3p && { id_3p: id3p }),
    };
    // The same link is passed as the single item, and its title doubles as the search term.
    stacks?.ask({
      url: link.url,
      metadataTitle: title,
      items: [link],
      searchTerm: title,
      onEnd: () => {},
    });
    // Reported once the question is put, whether or not the link ends up in a stack.
    report(answerSourceToStackEvent);
  }
  // The card below opens the source.
  const keep = (event: MouseEvent) => event.stopPropagation();

  // The data attributes fall back to undefined because React would write false out as the text
  // "false", and the style's selector matches the attribute whatever its value. Clicks bubble
  // through the React tree, so stopping them on this span also covers those in the menu, wherever
  // its content is drawn.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons inside are what is pressed
    // biome-ignore lint/a11y/useKeyWithClickEvents: the buttons inside are what is pressed
    <span
      className={styles.actions}
      data-image-card-actions={isImage || undefined}
      data-actions-visible={isOpen || undefined}
      onClick={keep}
    >
      {isImage && (
        <Tooltip title={t('copy_link')}>
          <IconButton
            variant="outline"
            size="small"
            isOnPicture
            aria-label={t('copy_link')}
            onClick={() => void copy()}
          >
            <UIIcon src={Copy} />
          </IconButton>
        </Tooltip>
      )}
      <Menu.Wrapper<() => void>
        onToggle={({ isOpen: next }) => setIsOpen(next)}
        onSelection={(run) => run()}
      >
        {({ getTriggerProps, getContentProps }) => (
          <>
            <IconButton
              variant="outline"
              size="small"
              isOnPicture
              {...getTriggerProps()}
              aria-label={title ? t('more_actions_for', { name: title }) : t('more')}
            >
              <UIIcon src={More} />
            </IconButton>
            <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={160}>
              <Menu.Segment>
                {!isImage && (
                  <Menu.ActionItem
                    value={() => void copy()}
                    withLeftAccessory={<UIIcon src={Copy} size="small" />}
                  >
                    {t('copy_link')}
                  </Menu.ActionItem>
                )}
                <Menu.ActionItem
                  value={open}
                  withLeftAccessory={<UIIcon src={External} size="small" />}
                >
                  {t('result_open_button_text')}
                </Menu.ActionItem>
                {stacks && (
                  <Menu.ActionItem
                    value={addToStack}
                    withLeftAccessory={<UIIcon src={Stack} size="small" />}
                  >
                    {t('add_to_stack')}
                  </Menu.ActionItem>
                )}
              </Menu.Segment>
            </Menu.Content>
          </>
        )}
      </Menu.Wrapper>
    </span>
  );
}
