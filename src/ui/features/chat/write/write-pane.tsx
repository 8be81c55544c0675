/*
 * Shows the draft in an editor and connects it to the chat. Edits go out through `changeDraft`,
 * while a new tone or template goes through `useRewriting` and comes back as a changed `draft`.
 * During a rewrite the pane remembers the earlier text and lays the incoming one over it. It also
 * takes focus and listens for Escape where it covers the chat, and logs when it is shown, edited
 * and closed.
 */
import { LayoutTemplate } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { ComposeEditorPane } from '#ui/features/editor/entry.ts';
import { useAIToolLibrary } from '#ui/features/library/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import {
  draftEditEvent,
  writeCanvasCloseEvent,
  writeCanvasShownEvent,
} from '#ui/page/compose-analytics/compose-events.ts';
import type { Chat } from '../chat-part.ts';
import { overlayDraft } from './overlay-draft.ts';
import { useRewriting } from './use-rewriting.ts';
import { useTemplateSettingsModal } from './use-template-settings-modal.tsx';
import type { WriteDraft } from './use-write-draft.ts';
import * as styles from './write-pane.css.ts';

const Templates = createGlyph(LayoutTemplate);

export interface WritePaneProps {
  chat: Chat;
  write: WriteDraft;
  /** The assistant may still change the draft. */
  isRunning: boolean;
}

/** Milliseconds: one edit is what is typed in one go. */
const editPauseMs = 1000;

/** The document that the chat works on, beside it. */
export function WritePane({ chat, write, isRunning }: WritePaneProps) {
  const { t } = useTranslation();
  const { conversationId, conversation } = chat;
  const assistRequestId = conversation?.assistRequestId;
  const { draft, changeDraft, setIsShown, selection } = write;
  const { rewriteInTone, rewriteByTemplate } = useRewriting(chat, write);
  // Shared by the library and the template dialog, so a template picked in either starts the same
  // rewrite. A null `templateId`, the choice of no template, becomes undefined here.
  const owner = {
    currentTemplateId: selection.templateId ?? undefined,
    onUseTemplate: rewriteByTemplate,
  };
  const { openLibrary, library } = useAIToolLibrary({
    ...owner,
    currentVoiceId: selection.voiceId,
    onUseVoice: rewriteInTone,
  });
  const { openTemplateSettings, templateSettingsModal } = useTemplateSettingsModal(owner);
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_editor_pane',
    conversationId,
  });
  // Sent with both the shown and the closed event.
  const properties = { featureLine: 'assist', conversationId, assistRequestId };
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each chat
  useEffect(() => logComposeEvent(writeCanvasShownEvent(properties)), [conversationId]);
  /** The draft as it was when the answer began. A first draft brings this pane. */
  const [before, setBefore] = useState(isRunning ? '' : draft);
  // Setting state while rendering makes React render again at once, and it ends there since both
  // are then equal. While an answer runs, `before` stands still: with "a b" at rest and "A"
  // arriving, it remains "a b".
  if (!isRunning && before !== draft) setBefore(draft);
  // With nothing written before there is nothing to overlay, so a first draft is shown just as it
  // comes in.
  const isRewriting = isRunning && before !== '';
  const paneRef = useRef<HTMLElement>(null);
  // Runs once on mounting, when the element is laid out and its computed position can be read.
  // `tabIndex={-1}` is what lets the pane itself take focus.
  useEffect(() => {
    const pane = paneRef.current;
    // The pane takes the keyboard from the field, which is hidden.
    if (pane && isOverChat(pane)) pane.focus();
  }, []);
  const editTimer = useRef<number>(undefined);
  // Clears the pending timer on unmounting, so that no edit is logged once the pane is gone.
  useEffect(() => () => window.clearTimeout(editTimer.current), []);
  // Hides the pane but leaves the draft as it is; `setIsShown(true)` brings it back.
  const close = () => {
    logComposeEvent(writeCanvasCloseEvent(properties));
    setIsShown(false);
  };
  // React's focus and key events bubble, so the handlers below also hear what happens in the
  // editor and the toolbar.
  return (
    <aside
      ref={paneRef}
      tabIndex={-1}
      // Whoever comes from another machine may find the window in front already.
      onFocus={() => void getp('conversation').catchUpConversation(conversationId)}
      onKeyDown={(event) => {
        const { key, target, currentTarget, nativeEvent } = event;
        // Dialogs and menus that are opened here have their own use for it.
        const isHere = target instanceof Node && currentTarget.contains(target);
        // React passes events from portals up the component tree, so the target may lie outside
        // this element. Escape while composing belongs to the input method, and one already
        // handled further in must not close the pane as well.
        if (key !== 'Escape' || !isHere || event.defaultPrevented || nativeEvent.isComposing)
          return;
        // Checked at the time of the key, since the window may have been resized after mounting.
        // Beside the chat, Escape passes on untouched.
        if (!isOverChat(currentTarget)) return;
        event.preventDefault();
        close();
      }}
      className={styles.pane}
      aria-label={t('shared_conversation_draft_label')}
    >
      <ComposeEditorPane
        ref={write.editorRef}
        currentSessionID={conversationId}
        markdownDraft={isRewriting ? overlayDraft(before, draft) : draft}
        arrivedContent={write.arrivedDraft}
        isRewriting={isRewriting}
        assistRequestId={assistRequestId}
        isWaitingForResponse={isRunning}
        isStreaming={isRunning}
        disableSelectionActions
        openLibrary={openLibrary}
        setMarkdownContent={(markdown, basis) => {
          // Each change is saved at once and just the logging waits. Changes at 0, 400 and 900 ms
          // give three saves and one event, at 1900 ms.
          changeDraft(markdown, basis);
          window.clearTimeout(editTimer.current);
          editTimer.current = window.setTimeout(
            () => logComposeEvent(draftEditEvent()),
            editPauseMs,
          );
        }}
        additionalToolbarButtons={
          <>
            <Tooltip title={t('assist_templates_menu_title')}>
              <IconButton
                variant="borderless"
                iconSize={18}
                aria-label={t('assist_templates_menu_title')}
                disabled={isRunning}
                onClick={openTemplateSettings}
              >
                <UIIcon src={Templates} />
              </IconButton>
            </Tooltip>
            <IconButton variant="borderless" aria-label={t('close')} onClick={close}>
              <UIIcon src={Close} width={18} height={18} />
            </IconButton>
          </>
        }
      />
      {library}
      {templateSettingsModal}
    </aside>
  );
}

/** In narrow windows. Beside the chat it is no layer that could be put away. */
function isOverChat(pane: HTMLElement): boolean {
  // Relies on the stylesheet, where the pane is absolute just under `data-draft="over"`; no
  // breakpoint has to be repeated here.
  return getComputedStyle(pane).position === 'absolute';
}
