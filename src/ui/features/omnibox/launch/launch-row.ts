import type { NavigateFunction } from 'react-router';
import type { ChatSource } from '#chat-model/chat-source.ts';
import {
  type ChatEntryPoint,
  type ChatLaunchFields,
  createChatLaunchRequest,
} from '#chat-model/launch-request.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { isNativeDesktopExperience } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { newStackShortcutId } from '#ui/features/results/entry.ts';
import { chatSourceOf } from './chat-sources.ts';
import { commandOf } from './commands.ts';
import { completeFilter } from './complete-filter.ts';
import { openDocument } from './open-document.ts';

/** What the omnibox gives to the things that it opens. */
export interface LaunchContext {
  /** It runs in the launcher, which goes away for what opens outside of the application. */
  isLauncher: boolean;
  text: string;
  setText: (text: string) => void;
  navigate: NavigateFunction;
  /** Goes to the results of the typed text, or of an earlier query. */
  submitQuery: (query: string) => void;
  attachedSources: readonly ChatSource[];
  /** Ids of the search that a chat begins with. */
  searchIds: Pick<ChatLaunchFields, 'originatingSearchAttemptId' | 'originatingSearchSessionId'>;
  /** This window shows the chat itself. */
  isChatInPlace: boolean;
  /** Gets the rows in place of what they open, where the omnibox chooses for something else. */
  launchOverride?: ((row: TypeaheadResult) => void) | undefined;
}

const log = tagged('Omnibox');

/** Rows after which the user goes on in the omnibox. */
export function keepsOpen({ type }: TypeaheadResult): boolean {
  return type === 'search-filter' || type === 'math-calculation';
}

/** Opens what a row stands for. Fails when that didn't open. */
export async function launchRow(row: TypeaheadResult, context: LaunchContext): Promise<void> {
  const { navigate, submitQuery, setText, launchOverride } = context;
  const hasOwnLaunch = row.type === 'url-shortcut' || row.type === 'answer-suggestion';
  if (launchOverride && !hasOwnLaunch) return launchOverride(row);
  switch (row.type) {
    case 'search-result':
    case 'recommendation':
    case 'native-recommendation':
    case 'desktop-file':
      return openOutside(context, () => openDocument(row.result));
    case 'desktop-application': {
      const command = commandOf(row);
      if (command?.path)
        return void navigate(command.path, { state: { foregroundReason: 'focus' } });
      return command?.run ? command.run() : openOutside(context, () => openDocument(row.result));
    }
    case 'stack-item':
      return openOutside(context, () => getp('result-actions').openURL(row.result.url));
    case 'calendar-event': {
      const { meetingUrl, calendarUrl = '' } = row.result;
      return openOutside(context, () => getp('result-actions').openURL(meetingUrl || calendarUrl));
    }
    case 'url-shortcut':
      return launchShortcut(row, context);
    case 'suggested-query':
    case 'previous-query':
      return submitQuery(row.result.query);
    case 'search-filter':
      return setText(completeFilter(context.text, row.result));
    case 'math-calculation':
      await getp('platform-actions').copyToClipboard(row.result.answer);
      return showSnackbar({ title: t('copied_math_to_clipboard') });
    case 'stack': {
      const { sharing_id } = row.result;
      if (!sharing_id) throw new Error('The stack has no page');
      return void navigate(`/stacks/${encodeURIComponent(sharing_id)}`);
    }
    case 'organize-user-query':
      return void navigate('/stacks/new', { state: { name: row.result.query } });
    case 'add-apps':
      return void navigate('/settings/apps');
    case 'recent-chat': {
      const { serverConversationId = row.uuid } = row.result;
      return openChat('omnibox_recent_chat', { serverConversationId }, context);
    }
    case 'skeleton':
    case 'loading-completion':
    case 'ui-element':
    case 'image-similarity-search':
      return;
    default:
      return startChat(row, context);
  }
}

type ShortcutRow = Extract<TypeaheadResult, { type: 'url-shortcut' }>;
type ChatRow = Extract<
  TypeaheadResult,
  {
    type:
      | 'ask-user-query'
      | 'answer-suggestion'
      | 'write-user-query'
      | 'draft-with-source'
      | 'draft-from-template'
      | 'draft-from-tone';
  }
>;

function startChat(row: ChatRow, context: LaunchContext) {
  switch (row.type) {
    case 'ask-user-query':
      return askAssistant(row.result.query, context);
    case 'answer-suggestion': {
      const { text } = row.result;
      const docIds = 'docIds' in row.result ? row.result.docIds : undefined;
      const attachments = Array.isArray(docIds) ? docIds : [];
      inBackground(getp('query-suggestions').markQuerySuggestionAsUsed(text));
      noteFirstQuestion();
      if (context.launchOverride) return context.launchOverride(row);
      const fields = { message: text, attachments, agentIds: [] };
      return openChat('omnibox_ask_from_suggestion', fields, context);
    }
    case 'write-user-query':
      return openChat('omnibox_draft_with_message', { message: row.result.query }, context);
    case 'draft-with-source': {
      const source = chatSourceOf(row);
      if (!source) throw new Error('The document has no address');
      return openChat('omnibox_draft_with_document', { chatSources: [source] }, context);
    }
    case 'draft-from-template': {
      const { templateId } = row.result;
      return openChat('omnibox_draft_with_template', { templateId }, context);
    }
    case 'draft-from-tone': {
      const { voiceId } = row.result;
      return openChat('omnibox_draft_with_tone', { voiceId }, context);
    }
  }
}

/** Starts a chat with what is typed. */
export function askAssistant(message: string, context: LaunchContext): void {
  const { attachedSources, searchIds } = context;
  const fields = {
    message,
    ...searchIds,
    ...(attachedSources.length > 0 && { chatSources: [...attachedSources] }),
  };
  noteFirstQuestion();
  openChat('omnibox_ask_query', fields, context);
}

function openChat(
  entryPoint: ChatEntryPoint,
  fields: ChatLaunchFields,
  { navigate, isChatInPlace }: LaunchContext,
): void {
  const request = createChatLaunchRequest(entryPoint, fields);
  const state = isChatInPlace ? { ...request, doNotIntercept: true, reset: true } : request;
  void navigate('/chat', { state });
}

async function launchShortcut(row: ShortcutRow, context: LaunchContext): Promise<void> {
  const { result: shortcut, uuid } = row;
  const { parameters } = shortcut;
  inBackground(getp('typeahead-search').addURLShortcutToCache(shortcut));
  if (uuid === newStackShortcutId) {
    if (context.launchOverride) return context.launchOverride(row);
    context.setText('');
    return void context.navigate('/stacks/new');
  }
  if (!parameters.url) {
    log.warnRemoteNoPii('attempted to launch URLShortcut without a URL, ignoring');
    return;
  }
  if (!context.launchOverride) context.setText('');
  await openOutside(context, async () => {
    const actions = getp('platform-actions');
    const isLaunched =
      isNativeDesktopExperience() && (await actions.runLocalLaunchCommandForShortcut(uuid));
    if (!isLaunched) await actions.openURL(parameters.url);
  });
}

/** The launcher makes room at once, and comes back when nothing opens. */
export async function openOutside(
  { isLauncher }: Pick<LaunchContext, 'isLauncher'>,
  open: () => Promise<void>,
): Promise<void> {
  if (!isLauncher) return open();
  const windows = getp('pelloc-window');
  const hidden = windows.hide('pelloc-launcher', 'open_result');
  try {
    await open();
  } catch (error) {
    await hidden.catch(() => {});
    await windows.show('pelloc-launcher', 'open_failed');
    throw error;
  }
}

/** One of the first steps of new users. */
function noteFirstQuestion(): void {
  inBackground(getp('continuous-onboarding').markChecklistMilestoneComplete(['asked_question']));
}

/** Notes of what was launched. Nobody waits for them, and nothing opens less well without them. */
export function inBackground(note: Promise<unknown>, failure = 'A launch was not noted'): void {
  note.catch((error: unknown) => log.warnRemoteNoPii(failure, error));
}
