/*
 * Shows the stack that a chat is about, with its items divided by whether the chat can answer from
 * them. `StackSources` loads a preview of the stack, enriches the items with metadata, sorts them
 * with `groupSources` and hands the groups to `Group`. Each `Group` looks after its own folding,
 * reports what is clicked and opens the item's address. Placeholders stand in for the head until
 * there is a summary, and for the cards until the metadata has come.
 */
import { useMemo, useState } from 'react';
import { getStackSummary } from '#chat-model/stack-sources.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronDown } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { Chat } from '#ui/features/chat/entry.ts';
import { formatTimeAgo, PersonAvatar } from '#ui/features/results/entry.ts';
import { type ItemWithMetadata, useEnrichedStackItems } from '#ui/features/stack-sharing/entry.ts';
import {
  StackIcon,
  stackSourceClickEvent,
  stackSourcesCollapseEvent,
  stackSourcesExpandEvent,
  stackSourcesMoreEvent,
  usePreviewStack,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { ItemIcon } from '../items/item-icon.tsx';
import { webAddressOf } from '../items/item-kind.ts';
import { useOpenLink } from '../items/use-open-link.ts';
import { documentIdsOf, groupSources } from './source-groups.ts';
import * as styles from './stack-sources.css.ts';

export interface StackSourcesProps {
  chat: Chat;
  shareId: string;
}

/** The stack that a chat is about, and what the chat can answer from. */
export function StackSources({ chat, shareId }: StackSourcesProps) {
  const { t } = useTranslation();
  const { stack, items, isLoading, isError } = usePreviewStack(shareId, {}, 'StackChatPanel');
  const { enrichedItems, metadataMap } = useEnrichedStackItems({ stackItems: items });
  const messages = chat.conversation?.messages;
  // Items without an address are dropped before grouping, so the counts in the headings leave them
  // out too. Having a namespace makes the user a member, for whom every readable item is used; for
  // others it takes an attachment in one of the messages. The fallback array is made inside the
  // callback, because as a dependency it would be new on each render.
  const groups = useMemo(
    () =>
      groupSources(
        enrichedItems.filter(({ url }) => url),
        {
          isMember: Boolean(stack?.namespace_id),
          documentIds: documentIdsOf(messages ?? []),
        },
      ),
    [enrichedItems, stack, messages],
  );
  // An error alone does not remove the panel: if a stack is at hand, it stays in view.
  if (isError && !stack) return null;
  const summary = getStackSummary(stack);
  // An empty stack is done as soon as loading ends, since it has no metadata to wait for. With
  // items the wait lasts until `metadataMap` exists, because an item's readability comes from
  // there and the groups could still change.
  const isWaiting = isLoading || (items.length > 0 && !metadataMap);
  return (
    <aside className={styles.panel} aria-label={summary?.name || t('stack')}>
      {summary ? (
        <header className={styles.head}>
          <StackIcon
            size={56}
            colorIndex={summary.colorIndex}
            customColor={summary.customColor}
            emoji={summary.emoji}
            iconUrl={summary.iconUrl}
          />
          <h2 className={styles.name}>{summary.name}</h2>
          {summary.creatorDisplayName && (
            <span className={styles.fact}>
              <PersonAvatar
                size="xsmall"
                hasNoOutline
                person={{
                  displayName: summary.creatorDisplayName,
                  profilePhotoUrl: summary.creatorProfileImgUrl,
                }}
              />
              {t('created_by', { name: summary.creatorDisplayName })}
            </span>
          )}
          <span className={styles.fact}>
            {summary.memberCount > 0
              ? t('num_members', { count: summary.memberCount })
              : t('no_members')}
          </span>
        </header>
      ) : (
        <div className={styles.head}>
          <Skeleton.Box width={56} height={56} withBorderRadius="large" />
          <Skeleton.Box width={180} height={20} />
          <Skeleton.Box width={140} height={10} />
        </div>
      )}
      <Group
        chat={chat}
        isOpenAtFirst
        type="ordinary"
        title={t('stack_sources', { count: groups.used.length })}
        items={groups.used}
        isWaiting={isWaiting}
      />
      {!isWaiting && groups.unavailable.length > 0 && (
        <Group
          chat={chat}
          type="unavailable"
          title={t('unavailable_stack_sources', { count: groups.unavailable.length })}
          hint={t('stack_unavailable_sources_disclaimer')}
          items={groups.unavailable}
        />
      )}
    </aside>
  );
}

/** More of them wait behind a card that says how many. */
const mostCards = 8;
/**
 * Limits the icons only, not the count beside them: with 12 hidden items the card shows five icons
 * and says 12.
 */
const mostIcons = 5;

interface GroupProps {
  chat: Chat;
  /**
   * Only goes into the reported facts and has no influence on how the group looks.
   */
  type: 'ordinary' | 'unavailable';
  title: string;
  hint?: string;
  items: readonly ItemWithMetadata[];
  /**
   * Blocks the header and puts four placeholder rows in place of the items.
   */
  isWaiting?: boolean;
  /**
   * Read on the first render only. A later change neither opens nor closes the group.
   */
  isOpenAtFirst?: boolean;
}

/**
 * A heading that folds its cards away. Being open and being shown whole are separate states, so a
 * list that was expanded is still expanded after closing and opening it. `SourcesOfStack` keys the
 * panel by the stack's id, so both start afresh for another stack.
 */
function Group({
  chat,
  type,
  title,
  hint,
  items,
  isWaiting = false,
  isOpenAtFirst = false,
}: GroupProps) {
  const { t } = useTranslation();
  const report = useStackEventReporter(undefined);
  const openLink = useOpenLink();
  const [isOpen, setIsOpen] = useState(isOpenAtFirst);
  const [isWhole, setIsWhole] = useState(false);
  // Goes out with each event of this group, and `veskSourceType` tells the two kinds of group
  // apart.
  const facts = {
    actionSurfaceComponent: 'sidebar',
    veskActionSurface: 'conversation_page',
    veskSourceType: type,
    featureLine: 'stacks',
  };
  // The card for the rest takes one of the eight places: 8 items all show, while 9 show as 7 with
  // 2 hidden. So that card never stands for a single item, which could have had the place itself.
  const shown = isWhole || items.length <= mostCards ? items : items.slice(0, mostCards - 1);
  // `shown` is the list or its beginning, so its length marks where the rest starts. For a whole
  // list this is empty and the card goes away.
  const hidden = items.slice(shown.length);
  // Kept in a variable because it is placed either inside a tooltip or bare, depending on `hint`.
  const header = (
    <StylelessButton
      className={styles.groupHead}
      aria-expanded={isOpen}
      disabled={isWaiting}
      onClick={() => {
        // Chosen by the state before the flip: an open group is about to collapse.
        report((isOpen ? stackSourcesCollapseEvent : stackSourcesExpandEvent)(facts));
        setIsOpen(!isOpen);
      }}
    >
      {title}
      <UIIcon src={ChevronDown} size="small" className={styles.chevron} />
    </StylelessButton>
  );

  function open(item: ItemWithMetadata) {
    const url = webAddressOf(item);
    // An item without a web address does nothing when clicked, and no event is reported for it.
    if (!url) return;
    // A chat can have its id before it has a conversation, in which case `conversationId` is
    // undefined here.
    report(
      stackSourceClickEvent({
        ...facts,
        chatSessionId: chat.conversationId,
        resultUuid: item.uuid,
        conversationId: chat.conversation?.serverConversationId,
      }),
    );
    openLink(url);
  }

  return (
    <section>
      {hint ? (
        <Tooltip title={hint} openHoverDelay={400}>
          {header}
        </Tooltip>
      ) : (
        header
      )}
      {isOpen && (
        <div className={styles.cards}>
          {isWaiting
            ? [0, 1, 2, 3].map((place) => (
                <div key={place} className={styles.card}>
                  <Skeleton.Box width={160} height={10} />
                </div>
              ))
            : shown.map((item) => (
                <StylelessButton
                  key={item.api_file_id}
                  className={styles.card}
                  onClick={() => open(item)}
                >
                  <ItemIcon item={item} size={16} />
                  <span className={styles.cardTexts}>
                    <span className={styles.cardTitle}>{itemDisplayTitle(item)}</span>
                    {item.last_modified_time_utc_sec && (
                      <span className={styles.fact}>
                        {t('updated_ago', {
                          timeAgo: formatTimeAgo(item.last_modified_time_utc_sec * 1000, {
                            afterVerb: true,
                          }),
                        })}
                      </span>
                    )}
                  </span>
                </StylelessButton>
              ))}
          {hidden.length > 0 && (
            <StylelessButton
              className={styles.card}
              onClick={() => {
                report(stackSourcesMoreEvent(facts));
                // Nothing sets this back, so the list stays whole for as long as the group is
                // mounted.
                setIsWhole(true);
              }}
            >
              <span className={styles.moreIcons} aria-hidden="true">
                {hidden.slice(0, mostIcons).map((item) => (
                  <ItemIcon key={item.api_file_id} item={item} size={16} />
                ))}
              </span>
              {t('stack_more_sources', { count: hidden.length })}
            </StylelessButton>
          )}
        </div>
      )}
    </section>
  );
}
