/*
 * Renders the chat screen for both the full page and the small launcher window, which differ only
 * in a title button. The state from useOpening picks what is drawn: a delayed spinner, a not-found
 * notice, an error with a retry, or the conversation itself. An open conversation goes to the
 * pane, which hands back the chat through onOpen so that a pending launch can be started on it.
 * Meanwhile, the address is swapped for a lasting one as soon as the conversation has a server id.
 */
import { useEffect, useState } from 'react';
import { useLocation } from 'react-router';
import type { ChatNavigationState } from '#chat-model/launch-request.ts';
import { t as translate } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { OpenPersistentWindowButton } from '#ui/features/omnibox/entry.ts';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import * as styles from './chat-page.css.ts';
import type { ChatPaneProps } from './chat-part.ts';
import { useConversation } from './client/conversation-state.ts';
import { ChatNotFound } from './entry/chat-not-found.tsx';
import { conversationRoute } from './entry/chat-route.ts';
import { launchChat } from './entry/launch-chat.ts';
import type { SharedChat } from './entry/open-shared-chat.ts';
import { takeUnsent } from './entry/unsent-work.ts';
import { useNewChatAfterDeletion } from './entry/use-new-chat-after-deletion.ts';
import { useOpening } from './entry/use-opening.ts';
import { ConversationChatPane } from './pane/conversation-chat-pane.tsx';

/** The chat that the address names, or a new one. */
export function ConversationAssistantPage() {
  return <ChatPage />;
}

/** The same in the small window, with a way to the large one. */
export function LauncherChatPage() {
  return <ChatPage isInLauncher />;
}

interface ChatPageProps {
  isInLauncher?: boolean;
}

function ChatPage({ isInLauncher = false }: ChatPageProps) {
  const { t } = useTranslation();
  const { opening, replaceAddress } = useOpening();
  // Called before the switch because hooks must run on every render in the same order. Outside the
  // failed state it gets undefined, as there is nothing to retry.
  useWhenCloudIsBack(opening.status === 'failed' ? opening.retry : undefined);
  switch (opening.status) {
    case 'opening':
      return <SlowOpening />;
    case 'gone':
      return (
        <div className={styles.notice} role="alert">
          <ChatNotFound />
        </div>
      );
    case 'failed':
      return (
        <div className={styles.notice} role="alert">
          {t('something_went_wrong')}
          <Button variant="opacity" onClick={opening.retry}>
            {t('retry')}
          </Button>
        </div>
      );
    // The key makes React remount OpenChat when the conversation id changes, so component state
    // from one chat isn't carried into the next. takeUnsent is wrapped in a function so that
    // rendering alone doesn't call it.
    case 'open': {
      const { conversationId, launch, shared, isNew } = opening;
      return (
        <OpenChat
          key={conversationId}
          conversationId={conversationId}
          launch={launch}
          shared={shared}
          isNew={isNew}
          replaceAddress={replaceAddress}
          {...(isInLauncher && {
            rightTitleActions: (
              <OpenPersistentWindowButton
                maintainUrl
                takeAlong={() => takeUnsent(conversationId)}
              />
            ),
          })}
        />
      );
    }
    default:
      // Type-checking fails here if a status is added to the union without its own case.
      return opening satisfies never;
  }
}

/** Milliseconds. Most chats are there sooner, and drawing this takes as long as opening one. */
const slowOpeningMs = 500;

function SlowOpening() {
  const { t } = useTranslation();
  const [isSlow, setIsSlow] = useState(false);
  // An opening that takes 200 ms unmounts this first, and the cleanup cancels the timer, so no
  // spinner flashes. One that takes 800 ms shows it for about the last 300.
  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), slowOpeningMs);
    return () => clearTimeout(timer);
  }, []);
  if (!isSlow) return null;
  return (
    <div className={styles.notice} role="status" aria-label={t('loading')}>
      <Spinner />
    </div>
  );
}

interface OpenChatProps extends Pick<ChatPaneProps, 'rightTitleActions'> {
  conversationId: string;
  launch: ChatNavigationState | undefined;
  shared: SharedChat | undefined;
  isNew: boolean;
  replaceAddress: (address: string) => unknown;
}

function OpenChat({ conversationId, launch, replaceAddress, ...paneProps }: OpenChatProps) {
  useLastingAddress(conversationId, paneProps.shared, replaceAddress);
  useNewChatAfterDeletion(conversationId);
  return (
    <ConversationChatPane
      {...paneProps}
      conversationId={conversationId}
      onOpen={(chat) => {
        // Without a launch the chat is just shown. The catch keeps a rejected launch from becoming
        // an unhandled rejection.
        if (launch) launchChat(chat, launch).catch(reportFailedLaunch);
      }}
    />
  );
}

/** The first answer brings the address under which the conversation is found later. */
function useLastingAddress(
  conversationId: string,
  shared: SharedChat | undefined,
  replaceAddress: (address: string) => unknown,
): void {
  // Until there is a conversation, the id is undefined and the effect below does nothing.
  const { serverConversationId } = useConversation(conversationId).conversation ?? {};
  const { search } = useLocation();
  const parameters = new URLSearchParams(search);
  // The address may be that of the next chat, which the user has just opened.
  const isLocal =
    // Of a chat that the cloud didn't know, the history gives this id in either place.
    [...parameters.values()].includes(conversationId) ||
    (shared !== undefined && parameters.get('sharingToken') === shared.sharingToken);
  useEffect(() => {
    // With `c1` among the address's parameter values and `c1` open here, the arrival of server id
    // `s9` replaces the address with the route for `s9`. If the address already names `c2`, it is
    // left alone.
    if (serverConversationId && isLocal)
      replaceAddress(conversationRoute({ serverConversationId }));
  }, [serverConversationId, isLocal, replaceAddress]);
}

/**
 * Runs outside rendering, where hooks can't be called, hence the imported translate function
 * instead of useTranslation.
 */
function reportFailedLaunch(error: unknown): void {
  reportNonFatalError(ensureErrorObject(error), translate('new_chat_error'), { feature: 'chat' });
}
