/*
 * Shows a button under an assistant's answer that saves the answer's cited links to a stack, and
 * afterwards one that opens that stack. SaveSourcesFooter decides whether there is anything to
 * save; SaveButton reads the state that stackOfConversation holds for the conversation and calls
 * its save and unlink. Saved and saving answers are told apart by their ids, while the target
 * stack is one for the conversation. Meanwhile useUnlinkWhenGone compares that target with the
 * list of stacks and drops the link once the stack has vanished from it.
 */
import { useAtomValue } from 'jotai';
import { useEffect, useRef } from 'react';
import { useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import {
  getConversationStackBinding,
  normalizeConversationTitle,
} from '#chat-model/conversation-info.ts';
import { isQuestion } from '#chat-model/last-turn.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { Chat } from '#ui/features/chat/entry.ts';
import {
  createStackEvent,
  stackClickEvent,
  stacksAtom,
  useStackRoutes,
} from '#ui/features/stacks/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { stackOfConversation, toStackLinkItems } from './conversation-stack.ts';
import type { StackTarget } from './remembered-stack.ts';
import * as styles from './save-sources-footer.css.ts';

const log = tagged('chat-sources-to-stack');

interface SaveSourcesFooterProps {
  chat: Chat;
  message: ConversationMessage;
}

/** Keeps what an answer draws on as a stack. */
export function SaveSourcesFooter({ chat, message }: SaveSourcesFooterProps) {
  const isEnabled = useFeatureEnabled('vesk_stacks_2025_03_17_save_sources_to_stack');
  const { messageType, id: answerId } = message;
  // The link to a stack is held under this id, so a conversation that has none yet gets no button.
  const serverConversationId = chat.conversation?.serverConversationId;
  if (!isEnabled || !serverConversationId || messageType.case !== 'assistantMessage') return null;
  const links = toStackLinkItems(messageType.value.cited ?? []);
  if (links.length === 0) return null;
  const props = { chat, serverConversationId, answerId, links };
  // The key mounts the button afresh for another conversation. Otherwise the ref in
  // useUnlinkWhenGone would still hold the stack that the former conversation had.
  return <SaveButton key={serverConversationId} {...props} />;
}

interface SaveButtonProps {
  chat: Chat;
  serverConversationId: string;
  answerId: string;
  links: ReturnType<typeof toStackLinkItems>;
}

function SaveButton({ chat, serverConversationId, answerId, links }: SaveButtonProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const isEmployee = isEmployeeAccount(useAccount());
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const { conversation } = chat;
  const binding = getConversationStackBinding(conversation?.clientContext, conversation?.stackId);
  // Undefined when the chat is bound to no stack. Its presence also changes two things below: the
  // notice offers no button to open the stack, and a missing list entry isn't taken at once for a
  // deleted stack.
  const ownStack = binding && { stackId: binding.namespaceId, shareId: binding.sharingId };
  const { stateAtom, save, unlink, unlinkUnlessMade } = stackOfConversation(
    serverConversationId,
    ownStack,
  );
  const { target, savedIds, savingIds } = useAtomValue(stateAtom);
  useUnlinkWhenGone(target, unlinkUnlessMade, ownStack !== undefined);

  // Does nothing for a target without a share id, since the route is built from that id alone.
  const open = ({ shareId }: StackTarget) => {
    if (shareId) void navigate(routes.stack({ shareId }));
  };
  // The place is spread last, so it wins over properties of the same name in the event.
  const report = (event: QepEvent) =>
    reportQepEvent({ ...event, properties: { ...event.properties, ...place } });

  const saveSources = async () => {
    const properties = { numberOfSelectedItems: links.length };
    // Reported before the save starts, so failed attempts are counted as clicks too.
    report({ class: 'vesk_assist', action: 'click', object: 'save_sources_to_stack', properties });
    try {
      const { target: saved, isNewStack, isKept } = await save(answerId, links, nameFor(chat));
      if (isNewStack) {
        report(
          createStackEvent({
            stackId: saved.stackId,
            numberOfLinks: links.length,
            entryPoint: 'chat_sources',
            stackCreationType: 'manual',
            isOwner: true,
            isShared: false,
          }),
        );
      }
      const openFromSnackbar = () => {
        // Goes to reportQepEvent directly: report would spread the place last and turn
        // 'chat_snackbar' back into 'chat_sources'.
        const properties = { ...place, actionSurfaceComponent: 'chat_snackbar' };
        reportQepEvent(stackClickEvent(properties));
        open(saved);
      };
      // Holds the share id itself rather than true. When it is falsy, the spread below adds
      // nothing and the notice has no buttons.
      const canOpen = !ownStack && saved.shareId;
      showSnackbar({
        title: t(
          isKept ? 'sent_later' : isNewStack ? 'stack_created_from_chat' : 'sources_added_to_stack',
        ),
        ...(canOpen && { buttons: [{ label: t('open_stack'), onClick: openFromSnackbar }] }),
      });
    } catch (error) {
      log.errorLocal('Failed to save sources to stack', error);
      showSnackbar({ title: t('save_sources_error') });
    }
  };

  // Holds the target when the answer is saved, which is why it can be handed to open. An answer
  // that is listed as saved while no target is known shows the save button again.
  const isSaved = savedIds.includes(answerId) && target;
  // Disables the button of this answer only; other answers of the conversation can be saved in the
  // meantime.
  const isSaving = savingIds.includes(answerId);
  return (
    <div className={styles.footer}>
      {isSaved ? (
        <>
          <Button
            variant="borderless"
            size="small"
            withIconStart={icon}
            onClick={() => open(isSaved)}
          >
            {t('open_stack')}
          </Button>
          {isEmployee && (
            <Button variant="borderless" size="small" onClick={unlink}>
              {t('unlink_stack')}
            </Button>
          )}
        </>
      ) : (
        <Tooltip title={t('save_sources_to_stack_tooltip')}>
          <Button
            variant="borderless"
            size="small"
            withIconStart={icon}
            disabled={isSaving}
            onClick={() => void saveSources()}
          >
            {t(isSaving ? 'saving_sources' : 'save_sources_to_stack')}
          </Button>
        </Tooltip>
      )}
    </div>
  );
}

const icon = <UIIcon src={Stack} size="small" />;

const place = {
  veskActionSurface: 'conversation_page',
  actionSurfaceComponent: 'chat_sources',
  featureLine: 'stacks',
};

/** As the chat is called, or after its first question. */
function nameFor({ conversation }: Chat): string {
  // A chat without a title whose first question is "Which tent?" gives a stack named "Which
  // tent?". With no question, or one with empty text, the fixed name at the end is used.
  const title = normalizeConversationTitle(conversation?.title);
  if (title) return title;
  const question = conversation?.messages.find(isQuestion);
  return (
    (question?.messageType.case === 'userMessage' && question.messageType.value.text) ||
    'Chat sources'
  );
}

/** A stack that is deleted elsewhere, or that the user has left, takes nothing more. */
function useUnlinkWhenGone(
  target: StackTarget | undefined,
  unlink: () => Promise<void>,
  isOwnStack: boolean,
): void {
  // Falsy until the list has been loaded, and the effect then decides nothing. An empty list that
  // has loaded does count, so a stack can be found missing from it.
  const stacks = useAtomValue(stacksAtom);
  // The user may have deleted it on another page. Own stacks of chats can be such as no list has.
  const lastListed = useRef(isOwnStack ? undefined : target?.stackId);
  // A stack missing from the list is unlinked only if it was listed before, was the target at
  // mount and not the chat's own, or is remembered from an earlier run. Example: a save made after
  // mounting sets target A while the ref is undefined, so A's absence is tolerated; once A has
  // been listed, the ref holds A and its next absence unlinks it.
  useEffect(() => {
    if (!target || !stacks) return;
    // A new one comes into the list a little later.
    if (stacks.some((stack) => stack.namespace_id === target.stackId)) {
      lastListed.current = target.stackId;
    } else if (lastListed.current === target.stackId || target.isRemembered) {
      void unlink();
    }
  }, [target, stacks, unlink]);
}
