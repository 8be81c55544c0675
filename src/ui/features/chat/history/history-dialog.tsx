/*
 * Shows the history in a modal with a search field. The query goes to `useHistoryEntries`, and the
 * headings, chats and drafts that come back are drawn by a windowed list. A skeleton stands in
 * while there is no result yet, and a notice when the result is empty. The `type` of an entry
 * decides its row, key, height and target, so a new type has to be considered in each of these
 * places.
 */
import { SearchX } from 'lucide-react';
import { type KeyboardEvent, useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close, Search } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { hideModal } from '#ui/design/modal/show-modal.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { WindowedList, type WindowedListHandle } from '#ui/design/windowed-list/windowed-list.tsx';
import { lookForOtherDevices } from '../client/conversation-list.ts';
import { useChatNavigation } from '../entry/use-chat-navigation.ts';
import * as styles from './history-dialog.css.ts';
import { ChatRow, DraftRow } from './history-rows.tsx';
import { type HistoryEntry, useHistoryEntries } from './use-history-entries.ts';

const Nothing = createGlyph(SearchX);

/** All chats, to look for one. */
export function HistoryDialog() {
  const { t } = useTranslation();
  const { navigate, chatRoute, conversationRoute } = useChatNavigation();
  const [query, setQuery] = useState('');
  // One id for the whole list, so at most one chat is being renamed; starting on another ends the
  // first. Undefined when there is none.
  const [renamedId, setRenamedId] = useState<string>();
  const listRef = useRef<WindowedListHandle>(null);
  const entries = useHistoryEntries(query);
  // Runs when the dialog mounts. The function is the effect itself, so React would treat a
  // function it returns as the cleanup.
  useEffect(lookForOtherDevices, []);
  // The first entry that can be opened. Undefined while there are no entries, and then the arrow
  // key keeps its usual effect in the field.
  const first = entries?.find((entry) => !isHeading(entry));

  // Only the button for a new chat passes a state. Without `reset` the plain chat address would
  // lead back to the chat last open in this window.
  const go = (path: string, state?: object) => {
    hideModal();
    void navigate(path, { state });
  };
  // A heading matches neither line, so activating one would do nothing.
  const open = (entry: HistoryEntry) => {
    if (entry.type === 'chat') go(conversationRoute(entry.chat));
    if (entry.type === 'draft') go(`/compose/${entry.session.id}`);
  };
  // Stays the same function until the query, the renamed chat or the translation changes. All
  // three have to be dependencies, or rows would be drawn with an old `query` or `isRenaming`.
  const renderEntry = useCallback(
    (entry: HistoryEntry) => {
      switch (entry.type) {
        case 'heading':
          return <h3 className={styles.group}>{t(entry.titleKey)}</h3>;
        case 'chat': {
          const { serverConversationId: id } = entry.chat;
          return (
            <ChatRow
              chat={entry.chat}
              query={query}
              isRenaming={id === renamedId}
              onRename={() => setRenamedId(id)}
              onRenamed={() => setRenamedId(undefined)}
            />
          );
        }
        case 'draft':
          return <DraftRow session={entry.session} title={entry.title} query={query} />;
        default:
          // Fails the type check when an entry type has no case here.
          return entry satisfies never;
      }
    },
    [t, query, renamedId],
  );
  const enterList = (event: KeyboardEvent) => {
    // While an input method is composing, Arrow Down belongs to its list of suggestions and
    // mustn't move the focus.
    if (event.key !== 'ArrowDown' || event.nativeEvent.isComposing || !first) return;
    // Keeps the key from also moving the caret in the field.
    event.preventDefault();
    // The list knows its rows by `keyOf` as well, so the key has to come from the same function.
    // The ref is null while a skeleton or notice is shown.
    listRef.current?.focusRow(keyOf(first));
  };
  // The modal is told not to take the focus, since the search field asks for it with `autoFocus`.
  // Further down, undefined entries and an empty array mean different things: no result yet, and
  // nothing found.
  return (
    <Modal
      open
      isCentered
      width={640}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={hideModal}
      shouldFocusAfterRender={false}
    >
      <Modal.Header>
        <Modal.Title size="small">{t('assist_conversation_list_modal_title')}</Modal.Title>
      </Modal.Header>
      <div className={styles.history}>
        <div className={styles.head}>
          <TextInput.Container size="large" className={styles.search}>
            <TextInput.Accessory position="start">
              <UIIcon src={Search} size="small" />
            </TextInput.Accessory>
            <TextInput.Input
              autoFocus
              aria-label={t('search')}
              placeholder={t('chat_history_search_placeholder')}
              value={query}
              onChange={(event) => setQuery(event.target.value)}
              onKeyDown={enterList}
            />
            {query && (
              <TextInput.Accessory position="end">
                <IconButton
                  variant="borderless"
                  size="small"
                  aria-label={t('clear_search')}
                  onClick={() => setQuery('')}
                >
                  <UIIcon src={Close} size="small" />
                </IconButton>
              </TextInput.Accessory>
            )}
          </TextInput.Container>
          <Button variant="opacity" size="large" onClick={() => go('/compose/new')}>
            {t('chat_history_new_draft')}
          </Button>
        </div>
        {!entries && <HistorySkeleton />}
        {entries?.length === 0 && (
          <div className={styles.nothing} role="status">
            <UIIcon src={Nothing} size="large" />
            {t('no_results')}
            <Button variant="opacity" onClick={() => go(chatRoute, { reset: true })}>
              {t('new_chat')}
            </Button>
          </div>
        )}
        {entries && entries.length > 0 && (
          <WindowedList
            ref={listRef}
            aria-label={t('chats')}
            className={styles.list}
            items={entries}
            getKey={keyOf}
            renderRow={renderEntry}
            isHeading={isHeading}
            estimatedHeight={heightOf}
            onActivate={open}
          />
        )}
      </div>
    </Modal>
  );
}

/**
 * Used both to skip headings when looking for the first entry and to tell the list which items are
 * headings.
 */
const isHeading = ({ type }: HistoryEntry) => type === 'heading';

/** Pixels. */
const heightOf = (entry: HistoryEntry) =>
  isHeading(entry) ? styles.headingHeight : styles.rowHeight;

/**
 * Keys have to differ across all three types, since they share one list. For headings this means
 * that a title may appear only once.
 */
function keyOf(entry: HistoryEntry): string {
  switch (entry.type) {
    case 'heading':
      return entry.titleKey;
    case 'chat':
      return entry.chat.serverConversationId;
    case 'draft':
      return entry.session.id;
    default:
      return entry satisfies never;
  }
}

/**
 * The widths vary so that the bars look like text, and they serve as keys, so no two may be equal.
 * The lower bar is 80px wider: 220 gives 300. Hidden from screen readers, as it says nothing.
 */
function HistorySkeleton() {
  return (
    <div className={styles.list} aria-hidden="true">
      {[220, 180, 250, 200, 230, 170, 210].map((width) => (
        <div key={width} className={styles.skeleton}>
          <Skeleton.Box width={width} height={10} />
          <Skeleton.Box width={width + 80} height={8} />
        </div>
      ))}
    </div>
  );
}
