/*
 * Renders a fixed toolbar with undo and redo buttons, followed by what the owner passes in.
 * Lexical reports through two commands whether a step back or forth is possible; useHistorySteps
 * turns these into state, which enables the buttons. A click goes the other way, as a command
 * dispatched to the same editor, and is then logged. The component therefore has to stand within a
 * Lexical composer.
 */
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { mergeRegister } from '@lexical/utils';
import {
  CAN_REDO_COMMAND,
  CAN_UNDO_COMMAND,
  COMMAND_PRIORITY_LOW,
  REDO_COMMAND,
  UNDO_COMMAND,
} from 'lexical';
import { type ReactNode, startTransition, useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Redo, Undo } from '#ui/design/icons/glyphs.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { ToolbarButton } from './toolbar-button.tsx';
import * as styles from './toolbars.css.ts';

export interface StaticToolbarPluginProps {
  logComposeEvent: LogComposeEvent;
  isStreaming?: boolean;
  shouldCenterHeader?: boolean;
  /** Stand after the steps back and forth. */
  additionalButtons?: ReactNode;
  className?: string | undefined;
}

const undoClickEvent: QepEvent = { class: 'vesk_assist', action: 'click', object: 'undo' };
const redoClickEvent: QepEvent = { class: 'vesk_assist', action: 'click', object: 'redo' };

/** Above the text: the steps back and forth, and what its owner adds. */
export function StaticToolbarPlugin({
  logComposeEvent,
  isStreaming = false,
  shouldCenterHeader = false,
  additionalButtons,
  className,
}: StaticToolbarPluginProps) {
  const { t } = useTranslation();
  const [editor] = useLexicalComposerContext();
  // Without a step to take, a button is inert as well as disabled, so neither the pointer nor the
  // keyboard reaches it. During streaming it is only disabled, and the known steps stay in state
  // for afterwards.
  const { canUndo, canRedo } = useHistorySteps();
  return (
    <div
      role="toolbar"
      className={joinClasses(styles.staticBar, shouldCenterHeader && styles.centered, className)}
    >
      <span inert={!canUndo}>
        <ToolbarButton
          size="medium"
          glyph={Undo}
          label={t('compose_editor_toolbar_action_undo')}
          shortcut="Control+Z"
          disabled={!canUndo || isStreaming}
          onClick={() => {
            editor.dispatchCommand(UNDO_COMMAND, undefined);
            logComposeEvent(undoClickEvent);
          }}
        />
      </span>
      <span inert={!canRedo}>
        <ToolbarButton
          size="medium"
          glyph={Redo}
          label={t('compose_editor_toolbar_action_redo')}
          shortcut="Control+Y"
          disabled={!canRedo || isStreaming}
          onClick={() => {
            editor.dispatchCommand(REDO_COMMAND, undefined);
            logComposeEvent(redoClickEvent);
          }}
        />
      </span>
      {additionalButtons}
    </div>
  );
}

/** Buttons follow the text, which shows first. */
function useHistorySteps() {
  // Both states start as false, so the buttons are off until the editor reports a step.
  const [editor] = useLexicalComposerContext();
  const [canUndo, setCanUndo] = useState(false);
  const [canRedo, setCanRedo] = useState(false);
  // mergeRegister gives back one function that removes both listeners, and the effect returns it
  // as its cleanup. A new editor thus never leaves listeners on the former one.
  useEffect(
    () =>
      mergeRegister(
        editor.registerCommand(
          CAN_UNDO_COMMAND,
          (can) => {
            startTransition(() => setCanUndo(can));
            // The value is only observed: true would keep the command from listeners that come
            // later.
            return false;
          },
          COMMAND_PRIORITY_LOW,
        ),
        editor.registerCommand(
          CAN_REDO_COMMAND,
          (can) => {
            startTransition(() => setCanRedo(can));
            return false;
          },
          COMMAND_PRIORITY_LOW,
        ),
      ),
    [editor],
  );
  return { canUndo, canRedo };
}
