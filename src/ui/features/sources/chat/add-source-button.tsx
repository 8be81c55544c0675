/*
 * Draws the plus button of the message field and its menu, from which files, sources from a dialog
 * or whole stacks are attached. Files and stacks go straight into the sources of the conversation,
 * while the dialog is given the conversation's id. Each way hands the focus back to the input, so
 * the order of focusing and opening matters.
 */
import { useAtomValue } from 'jotai';
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { isNormalLifecycleStack, isStackArchived } from '#stack-model/stack.ts';
import { sortStacksByDefault } from '#stack-model/stack-order.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { Plus, Stack as StackGlyph, Upload } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu, type DropdownMenuItem } from '#ui/design/menu/dropdown-menu.tsx';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { useFileChooser } from '#ui/features/attachments/entry.ts';
import type { Chat } from '#ui/features/chat/entry.ts';
import { stacksAtom } from '#ui/features/stacks/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { addSourcesClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { sourcesOf } from './conversation-sources.ts';

/**
 * The dialog's code is imported on demand, so that the button doesn't bring it along.
 */
const ChatSourcesModal = latePart(
  async () => (await import('./chat-sources-modal.tsx')).ChatSourcesModal,
);

/** A chat, or a field that one begins in. */
type AskedPlace = Pick<Chat, 'conversationId' | 'focusInput'>;

/**
 * Choosing files or a stack from the menu doesn't call onChosen; it is passed on only as the
 * dialog's onClose.
 */
export interface AddSourceButtonProps {
  chat: AskedPlace;
  isDisabled: boolean;
  /** Called when the dialog in which sources are chosen has been closed. */
  onChosen?: (() => void) | undefined;
}

/** Attaches files, documents and whole stacks to the next message. */
export function AddSourceButton({ chat, isDisabled, onChosen }: AddSourceButtonProps) {
  const { t } = useTranslation();
  const { conversationId, focusInput } = chat;
  const { uploads, setLogger } = sourcesOf(conversationId);
  const { logComposeEvent } = useComposeAnalyticsContext({
    conversationId,
    actionSurfaceComponent: 'compose_chat_pane',
  });
  // Hands the current logger to the conversation's sources, and again whenever either function
  // changes. Whatever setLogger returns is taken by React as the effect's cleanup, so keep that in
  // mind when changing what it returns.
  useEffect(() => setLogger(logComposeEvent), [setLogger, logComposeEvent]);
  const stackItems = useStackItems(chat);
  // Runs later, once files have been chosen. The upload isn't awaited, so the user can go on
  // typing meanwhile.
  const { chooseFiles, fileInput } = useFileChooser((files) => {
    void uploads.add(files);
    focusInput();
  });
  const addSources = () => {
    logComposeEvent(addSourcesClickEvent({ actionType: 'chat_pane', featureLine: 'assist' }));
    // The dialog gives the keyboard back to whoever had it: the user goes on with the question.
    focusInput();
    showModal(
      <ChatSourcesModal
        conversationId={conversationId}
        logComposeEvent={logComposeEvent}
        onClose={onChosen}
      />,
    );
  };
  const label = t('compose_conversation_input_add_sources_action');
  return (
    <>
      {fileInput}
      <DropdownMenu
        placement="bottom-start"
        onToggle={(isOpen) => {
          // On the button, the next space would open the menu again, and letters choose in it.
          const isBelowDialog = document.body.classList.contains(openBodyClass);
          // The menu also closes when its item opens the dialog. Focusing the input then would
          // pull the keyboard out of the dialog, hence the look at the body's class.
          if (!isOpen && !isBelowDialog) focusInput();
        }}
        anchor={
          <IconButton variant="borderless" aria-label={label} disabled={isDisabled}>
            <UIIcon src={Plus} />
          </IconButton>
        }
        config={{
          sections: [
            [
              {
                key: 'files',
                title: t('compose_conversation_input_add_files_action'),
                leftAccessory: <UIIcon src={Upload} />,
                onClick() {
                  // Also who chooses none after all goes on with the question.
                  focusInput();
                  // Comes after focusInput, so that the input already has the focus when the
                  // chooser opens. The files arrive in the callback given to useFileChooser.
                  chooseFiles();
                },
              },
              {
                key: 'sources',
                title: label,
                leftAccessory: <UIIcon src={Search} />,
                onClick: addSources,
              },
              ...(stackItems.length > 0
                ? [
                    {
                      key: 'stacks',
                      title: t('stacks'),
                      leftAccessory: <UIIcon src={StackGlyph} />,
                      subItems: stackItems,
                    },
                  ]
                : []),
            ],
          ],
        }}
      />
    </>
  );
}

/** A menu is no place for all of them. */
const mostStacks = 10;

/**
 * Turns the user's stacks into menu items that attach a whole stack with one click. An empty
 * result makes the menu leave out its stacks entry.
 */
function useStackItems({ conversationId, focusInput }: AskedPlace): DropdownMenuItem[] {
  // Without a value in the atom this counts as no stacks.
  const stacks = useAtomValue(stacksAtom) ?? [];
  // Filtered before sorting and cutting, so that archived stacks take none of the ten places.
  const shown = stacks.filter((stack) => isNormalLifecycleStack(stack) && !isStackArchived(stack));
  return sortStacksByDefault(shown)
    .slice(0, mostStacks)
    .flatMap(({ namespace_id: stackId, stack_data: data }) => {
      const stackName = data?.name;
      // An empty array makes flatMap drop the stack. This happens after the cut, so with one
      // nameless stack among the first ten the menu shows nine.
      if (!stackId || !stackName) return [];
      return {
        key: stackId,
        title: stackName,
        // The name goes along with the id, so the source carries both.
        onClick() {
          sourcesOf(conversationId).add([{ type: 'stack', stackId, stackName }]);
          focusInput();
        },
      };
    });
}
