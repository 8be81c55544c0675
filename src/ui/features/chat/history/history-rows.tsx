/*
 * Draws the two kinds of line in the history, a chat and a draft of the assistant's compose pages.
 * Both hand their title, date and buttons to the shared `Row`, which marks the words of the query
 * in the texts. A chat row turns into a name field while its parent says so, and tells the parent
 * when editing should begin or is over. Deleting asks first, and the answer opens the history
 * dialog again.
 */
import type { ReactNode } from 'react';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { t } from '#i18n/i18n.ts';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { daysSince } from '#i18n/time-text.ts';
import { useTranslation, useUiLocale } from '#i18n/use-translation.ts';
import type { ComposeSession } from '#services/compose/contract.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Edit, Pin, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useComposeSessions } from '#ui/features/compose/entry.ts';
import { findTexts, HighlightedText } from '#ui/features/results/entry.ts';
import { askBeforeDeletion } from '#ui/page/ask-before-deletion.tsx';
import { deleteChat, titleOfChat, togglePin } from './chat-actions.tsx';
import * as styles from './history-dialog.css.ts';
import { InlineRenameInput } from './inline-rename-input.tsx';
import { showHistory } from './show-history.tsx';
import { useCanPin } from './use-can-pin.ts';
import { useConversationRename } from './use-conversation-rename.ts';

export interface ChatRowProps {
  chat: ConversationMetadata;
  /** What the user looks for. */
  query: string;
  /**
   * The parent holds this state: the row asks for it with `onRename` and for its end with
   * `onRenamed`.
   */
  isRenaming: boolean;
  onRename: () => void;
  /**
   * Runs when editing is over, which includes Escape and a blank or unchanged name, so it doesn't
   * prove that the chat has a new name.
   */
  onRenamed: () => void;
}

/** A chat in the history. */
export function ChatRow({ chat, query, isRenaming, onRename, onRenamed }: ChatRowProps) {
  const { t } = useTranslation();
  // Saved or given up, the row just goes back to its plain form, so both outcomes share one
  // callback.
  const { handleSubmit } = useConversationRename({ onComplete: onRenamed, onCancel: onRenamed });
  const canPin = useCanPin();
  const title = titleOfChat(chat);
  // This early return has to stay below the hooks: `isRenaming` changes while the row is mounted,
  // and React needs the same hooks in the same order on each render.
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
  // The preview loses its Markdown before the query is looked up in it, so signs such as asterisks
  // neither show nor split a word. A chat without an update shows when it was created.
  return (
    <Row
      title={title}
      preview={markdownToPlainText(chat.preview)}
      date={chat.updated ?? chat.created}
      query={query}
    >
      {canPin && (
        <RowAction
          icon={Pin}
          label={t(chat.pinnedTs ? 'unpin_conversation' : 'pin_conversation')}
          onClick={() => void togglePin(chat)}
        />
      )}
      <RowAction icon={Edit} label={t('rename')} onClick={onRename} />
      <RowAction icon={Trash} label={t('delete')} onClick={() => deleteFromHistory(chat)} />
    </Row>
  );
}

export interface DraftRowProps {
  session: ComposeSession;
  title: string;
  query: string;
}

/** A text that was written with the assistant on a page of its own. */
export function DraftRow({ session, title, query }: DraftRowProps) {
  const { t } = useTranslation();
  const { deleteSession } = useComposeSessions();
  // Missing or 0 both lead to a row without a date; without the check, 0 would show as a day in
  // 1970.
  const { lastUpdated } = session;
  return (
    <Row title={title} date={lastUpdated ? new Date(lastUpdated) : undefined} query={query}>
      <RowAction
        icon={Trash}
        label={t('delete')}
        onClick={() => askToDeleteDraft(title, () => deleteSession(session))}
      />
    </Row>
  );
}

interface RowProps {
  title: string;
  preview?: string;
  /**
   * May be undefined but can't be left out, so a caller has to decide; the place for the time then
   * stays empty.
   */
  date: Date | undefined;
  query: string;
  /** Buttons, which take the place of the date. */
  children: ReactNode;
}

function Row({ title, preview, date, query, children }: RowProps) {
  const locale = useUiLocale();
  // Trimming first avoids empty words at the ends: " tea  cup " gives "tea" and "cup". A blank
  // query still gives a list of one empty string, not an empty list.
  const find = findTexts(query.trim().split(/\s+/));
  return (
    <div className={styles.row}>
      <span className={joinClasses(styles.texts, redactRecordingClassName)}>
        <span className={styles.title}>
          <HighlightedText text={title} find={find} />
        </span>
        {preview && (
          <span className={styles.preview}>
            <HighlightedText text={preview} find={find} />
          </span>
        )}
      </span>
      <span className={styles.time}>{date && formatRowTime(date, locale)}</span>
      <span className={styles.actions}>{children}</span>
    </div>
  );
}

/**
 * The button shows just an icon, so the label serves both as its accessible name and as the hint
 * on hover.
 */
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
  // This runs outside of any component, so the texts come from the imported `t` and not from the
  // hook that the rows use.
  const question = {
    title: t('compose_delete_session_confirm_title'),
    description: t('compose_delete_session_confirm_description'),
    onAnswered: () => void showHistory(),
  };
  // The draft's name was passed in as a string beforehand, so the message can still show it once
  // the draft is gone.
  askBeforeDeletion(question, () => {
    deleteDraft();
    showSnackbar({ title: t('compose_delete_session_snackbar_message', { sessionName }) });
  });
}

/** The time for today and yesterday, then the day, with its year once that could be another one. */
function formatRowTime(date: Date, locale: string): string {
  const days = daysSince(date);
  // Without `as const` the values would widen to `string`, which `Intl.DateTimeFormatOptions`
  // doesn't accept.
  const day = { month: 'short', day: 'numeric' } as const;
  // In American English, 1 day gives a time like "9:05 AM", 45 days a date like "Jan 24", and 300
  // days one like "May 14, 2025". The limits are exclusive: 2 days already show the date, and 299
  // still leave out the year.
  const format: Intl.DateTimeFormatOptions =
    days < 2
      ? { hour: 'numeric', minute: '2-digit' }
      : days < 300
        ? day
        : { ...day, year: 'numeric' };
  return new Intl.DateTimeFormat(locale, format).format(date);
}
