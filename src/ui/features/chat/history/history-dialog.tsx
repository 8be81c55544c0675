import { SearchX } from 'lucide-react';
import { type KeyboardEvent, useMemo, useRef, useState } from 'react';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { t } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { ComposeSession } from '#services/compose/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Close, Search } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Edit, Pin, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { getComposeSessionTitle, useComposeSessions } from '#ui/features/compose/entry.ts';
import { findTexts, HighlightedText } from '#ui/features/results/entry.ts';
import { useConversationList } from '../client/conversation-list.ts';
import { useChatNavigation } from '../entry/use-chat-navigation.ts';
import { deleteChat, titleOfChat, togglePin } from './chat-actions.tsx';
import { findChats, groupChats, isFound } from './group-chats.ts';
import * as styles from './history-dialog.css.ts';
import { InlineRenameInput } from './inline-rename-input.tsx';
import { showHistory } from './show-history.tsx';
import { useConversationRename } from './use-conversation-rename.ts';

const Nothing = createGlyph(SearchX);

/** All chats, to look for one. */
export function HistoryDialog() {
  const { t } = useTranslation();
  const { navigate, chatRoute, conversationRoute } = useChatNavigation();
  const { filteredConversationList: chats } = useConversationList();
  const [query, setQuery] = useState('');
  const [renamedId, setRenamedId] = useState<string>();
  const listRef = useRef<HTMLDivElement>(null);
  const groups = useMemo(() => groupChats(findChats(chats ?? [], query)), [chats, query]);

  const drafts = useDrafts(query);
  const open = (path: string, state?: object) => {
    hideModal();
    void navigate(path, { state });
  };

  const moveFocus = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step) return;
    const rows = [...(listRef.current?.querySelectorAll<HTMLElement>('[data-chat-row]') ?? [])];
    const current = rows.findIndex((row) => row.contains(document.activeElement));
    event.preventDefault();
    rows[Math.min(Math.max(current + step, 0), rows.length - 1)]?.focus();
  };
  return (
    <Modal
      open
      isCentered
      width={640}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={hideModal}
      shouldFocusAfterRender={false}
      onKeyDown={moveFocus}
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
          <Button variant="opacity" size="large" onClick={() => open('/compose/new')}>
            {t('chat_history_new_draft')}
          </Button>
        </div>
        <div ref={listRef} className={styles.list}>
          {!chats && <HistorySkeleton />}
          {chats && groups.length === 0 && drafts.length === 0 && (
            <div className={styles.nothing} role="status">
              <UIIcon src={Nothing} size="large" />
              {t('no_results')}
              <Button variant="opacity" onClick={() => open(chatRoute, { reset: true })}>
                {t('new_chat')}
              </Button>
            </div>
          )}
          {groups.map((group) => (
            <section key={group.titleKey} aria-label={t(group.titleKey)}>
              <h3 className={styles.group}>{t(group.titleKey)}</h3>
              {group.chats.map((chat) => (
                <HistoryRow
                  key={chat.serverConversationId}
                  chat={chat}
                  query={query}
                  isRenaming={renamedId === chat.serverConversationId}
                  onRename={() => setRenamedId(chat.serverConversationId)}
                  onRenamed={() => setRenamedId(undefined)}
                  onOpen={() => open(conversationRoute(chat))}
                />
              ))}
            </section>
          ))}
          {drafts.length > 0 && (
            <section aria-label={t('chat_history_drafts')}>
              <h3 className={styles.group}>{t('chat_history_drafts')}</h3>
              {drafts.map(({ session, title }) => (
                <DraftRow
                  key={session.id}
                  session={session}
                  title={title}
                  query={query}
                  onOpen={() => open(`/compose/${session.id}`)}
                />
              ))}
            </section>
          )}
        </div>
      </div>
    </Modal>
  );
}

interface HistoryRowProps {
  chat: ConversationMetadata;
  query: string;
  isRenaming: boolean;
  onRename: () => void;
  onRenamed: () => void;
  onOpen: () => void;
}

function HistoryRow({ chat, query, isRenaming, onRename, onRenamed, onOpen }: HistoryRowProps) {
  const { t, language } = useTranslation();
  const title = titleOfChat(chat);
  const find = findTexts(query.trim().split(/\s+/));
  const { handleSubmit } = useConversationRename({ onComplete: onRenamed, onCancel: onRenamed });
  if (isRenaming) {
    return (
      <div className={styles.row}>
        <InlineRenameInput
          initialValue={title}
          onSubmit={(name) => void handleSubmit(name, chat)}
          onCancel={onRenamed}
        />
      </div>
    );
  }
  return (
    <div className={styles.row}>
      <StylelessButton data-chat-row className={styles.open} onClick={onOpen}>
        <span className={styles.texts}>
          <span className={styles.title}>
            <HighlightedText text={title} find={find} />
          </span>
          <span className={styles.preview}>
            <HighlightedText text={toPlainPreview(chat.preview)} find={find} />
          </span>
        </span>
        <span className={styles.time}>{formatRowTime(chat.updated ?? chat.created, language)}</span>
      </StylelessButton>
      <span className={styles.actions}>
        <RowAction
          icon={Pin}
          label={t(chat.pinnedTs ? 'unpin_conversation' : 'pin_conversation')}
          onClick={() => void togglePin(chat)}
        />
        <RowAction icon={Edit} label={t('rename')} onClick={onRename} />
        <RowAction icon={Trash} label={t('delete')} onClick={() => deleteFromHistory(chat)} />
      </span>
    </div>
  );
}

interface DraftRowProps {
  session: ComposeSession;
  title: string;
  query: string;
  onOpen: () => void;
}

function DraftRow({ session, title, query, onOpen }: DraftRowProps) {
  const { t, language } = useTranslation();
  const { deleteSession } = useComposeSessions();
  const { lastUpdated } = session;
  return (
    <div className={styles.row}>
      <StylelessButton data-chat-row className={styles.open} onClick={onOpen}>
        <span className={styles.texts}>
          <span className={styles.title}>
            <HighlightedText text={title} find={findTexts(query.trim().split(/\s+/))} />
          </span>
        </span>
        <span className={styles.time}>
          {formatRowTime(lastUpdated ? new Date(lastUpdated) : undefined, language)}
        </span>
      </StylelessButton>
      <span className={styles.actions}>
        <RowAction
          icon={Trash}
          label={t('delete')}
          onClick={() => askToDeleteDraft(title, () => deleteSession(session))}
        />
      </span>
    </div>
  );
}

function RowAction({ icon, label, onClick }: { icon: Glyph; label: string; onClick: () => void }) {
  return (
    <IconButton
      variant="borderless"
      size="small"
      aria-label={label}
      title={label}
      onClick={onClick}
    >
      <UIIcon src={icon} size="small" />
    </IconButton>
  );
}

/** The question takes the place of the dialog, which comes back with the answer. */
function deleteFromHistory(chat: ConversationMetadata): void {
  deleteChat(chat, () => void showHistory());
}

function askToDeleteDraft(sessionName: string, deleteDraft: () => void): void {
  showModal(
    <ConfirmationDialog
      isOpen
      tone="destructive"
      title={t('compose_delete_session_confirm_title')}
      description={t('compose_delete_session_confirm_description')}
      primaryButtonText={t('delete')}
      onPrimaryButtonClick={() => {
        deleteDraft();
        void showHistory();
        showSnackbar({ title: t('compose_delete_session_snackbar_message', { sessionName }) });
      }}
      secondaryButtonText={t('cancel')}
      onSecondaryButtonClick={() => void showHistory()}
    />,
  );
}

/** What was written with the assistant on pages of their own, the latest first. */
function useDrafts(query: string): { session: ComposeSession; title: string }[] {
  const { sessions = [] } = useComposeSessions();
  return useMemo(
    () =>
      sessions
        .map((session) => ({ session, title: getComposeSessionTitle(session) }))
        .filter(({ title }) => isFound(title, query))
        .sort((one, other) => (other.session.lastUpdated ?? 0) - (one.session.lastUpdated ?? 0)),
    [sessions, query],
  );
}

function HistorySkeleton() {
  return (
    <div aria-hidden="true">
      {[220, 180, 250, 200, 230, 170, 210].map((width) => (
        <div key={width} className={styles.row}>
          <div className={styles.skeleton}>
            <Skeleton.Box width={width} height={10} />
            <Skeleton.Box width={width + 80} height={8} />
          </div>
        </div>
      ))}
    </div>
  );
}

/** The time for chats of today and yesterday, the day for others. */
function formatRowTime(date: Date | undefined, language: string): string {
  if (!date) return '';
  const isRecent = Date.now() - date.getTime() < 36 * 60 * 60_000;
  const format = isRecent
    ? ({ hour: 'numeric', minute: '2-digit' } as const)
    : ({ month: 'short', day: 'numeric' } as const);
  return new Intl.DateTimeFormat(language, format).format(date);
}

/** Answers are markdown with marks of sources, which mean nothing here. */
function toPlainPreview(preview: string): string {
  return preview
    .replace(/\[[^[\]\s]{1,64}\](?!\()|[*_`~]{2,3}|`|(?<=^|\s)(?:[-*+]|#{1,6}|>|\d+\.)(?=\s)/g, '')
    .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/\s+/g, ' ')
    .trim();
}
