/*
 * Puts the conversation and the draft of one session side by side and connects both to the same
 * session object. Requests from the composer, the messages and the editor go through `post`, which
 * hands over pending edits before the message. The draft comes back through the session's
 * artifacts, passes through `useGrowingDraft` and reaches the editor as `shownDraft`. Which pane
 * is visible depends on the window: `isDraftInFront` decides in a narrow one, `isChatExpanded` in
 * a wide one.
 */
import { useEffect, useRef, useState } from 'react';
import { findMarkdownDraft } from '#chat-model/markdown-draft.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useIsNarrowWindow } from '#ui/design/breakpoints/window-size.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Document, Message } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { ComposeEditorPane, type MarkdownEditorHandle } from '#ui/features/editor/entry.ts';
import { useAIToolLibrary } from '#ui/features/library/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useFoldedNavigation } from '#ui/shell/navigation/navigation-state.ts';
import { Thread } from '#ui/thread/thread.tsx';
import type { ThreadHandle } from '#ui/thread/thread-handle.ts';
import type { ComposePostRequest } from '../completion/send-message.ts';
import { getComposeSessionTitle } from '../session/session-title.ts';
import { useComposeSession } from '../session/use-compose-session.ts';
import { draftVersionsOf } from '../versions/draft-versions.ts';
import { OtherTextsButton } from '../versions/other-texts-button.tsx';
import * as styles from './compose-page.css.ts';
import { SessionBeginning } from './session-beginning.tsx';
import { SessionComposer } from './session-composer.tsx';
import { SessionMessages } from './session-messages.tsx';
import { ToggleExpandButton } from './toggle-expand-button.tsx';
import { useGrowingDraft } from './use-growing-draft.ts';

/** The conversation beside the draft; in a narrow window one of them. */
export function OpenSession({ sessionId }: { sessionId: string }) {
  const { t } = useTranslation();
  useFoldedNavigation();
  const session = useComposeSession(sessionId);
  const { currentSession, isWaitingForResponse, inputContext, postUserMessage } = session;
  const editor = useRef<MarkdownEditorHandle>(null);
  const thread = useRef<ThreadHandle>(null);
  const isNarrow = useIsNarrowWindow();
  const [isDraftInFront, setIsDraftInFront] = useState(false);
  const [isChatExpanded, setIsChatExpanded] = useState(true);
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_chat_pane',
  });
  const [wasNarrow, setWasNarrow] = useState(isNarrow);
  // State is set during the render, so React renders again before the panes change on the screen,
  // and the focused element can still be found where it was. The comparison ends this after one
  // extra pass. With the focus anywhere but in the editor, the chat comes to the front.
  if (wasNarrow !== isNarrow) {
    setWasNarrow(isNarrow);
    // Whoever is writing in the draft stays there.
    setIsDraftInFront(Boolean(document.activeElement?.closest('[data-lexical-editor]')));
  }
  // Runs at the start and whenever the chat comes back, be it to the front or unfolded.
  useEffect(() => {
    if (!isDraftInFront && isChatExpanded) thread.current?.takeFreeKeyboard();
  }, [isDraftInFront, isChatExpanded]);
  const title = getComposeSessionTitle(currentSession);
  const questions = currentSession.messagesHistory.filter(({ role }) => role === 'user');
  // A session without a draft yields an empty text and an empty configuration, so the code below
  // needs no case of its own for it.
  const found = findMarkdownDraft(currentSession.artifacts);
  const draft = found?.markdownContent ?? '';
  const { voiceID, templateID } = found?.draftConfig ?? {};
  // Each new text of the draft is passed on to the session's versions. `void` drops the result, as
  // an effect may return nothing but a cleanup function.
  useEffect(() => void draftVersionsOf(sessionId).follow(draft), [sessionId, draft]);
  // `shownDraft` can lag behind `draft` while the text grows. It is meant for the editor alone;
  // decisions such as whether the draft is empty use `draft`.
  const { shownDraft, isGrowing, isRewriting, showAll } = useGrowingDraft(
    draft,
    session.writtenDraft,
  );

  // The assistant gets the draft as it is on the screen.
  const post = (request: ComposePostRequest) => {
    editor.current?.flushEdits();
    // Whoever has chosen a template only tells what it is about.
    const isSubject = templateID !== undefined && !draft.trim();
    // `templateID` may be null, which is the choice of no template and counts as chosen; undefined
    // means that nothing was chosen yet. So null with a draft of "" or blanks adds the flag, while
    // any text in the draft leaves the request as it came.
    postUserMessage({ ...request, ...(isSubject && { mustGenerateDraft: true }) });
  };
  // Edits go first here and in `chooseTemplate` too, as both rewrite the text that the session
  // holds.
  const chooseTone = (voiceId: string) => {
    editor.current?.flushEdits();
    session.postUpdateDraftWithVoice(voiceId);
  };
  const chooseTemplate = (templateId: string) => {
    editor.current?.flushEdits();
    session.postUpdateDraftWithTemplate(templateId);
  };
  // The library takes no null, so a draft without a template is given to it as undefined. What is
  // chosen there goes the same way as a choice made on this page.
  const { openLibrary, library } = useAIToolLibrary({
    currentVoiceId: voiceID,
    currentTemplateId: templateID ?? undefined,
    onUseVoice: chooseTone,
    onUseTemplate: chooseTemplate,
  });
  // One element serves both places, the head of the chat and the toolbar of the editor. In a
  // narrow window it swaps the panes, in a wide one it folds or unfolds the chat.
  const toggle = isNarrow ? (
    <Tooltip title={t(isDraftInFront ? 'chat' : 'assistant_editor_view_toggle')}>
      <IconButton
        variant="borderless"
        iconSize={18}
        aria-label={t(isDraftInFront ? 'chat' : 'assistant_editor_view_toggle')}
        onClick={() => setIsDraftInFront(!isDraftInFront)}
      >
        <UIIcon src={isDraftInFront ? Message : Document} />
      </IconButton>
    </Tooltip>
  ) : (
    <ToggleExpandButton
      variant={isChatExpanded ? 'collapse' : 'expand'}
      setExpanded={setIsChatExpanded}
      logComposeEvent={logComposeEvent}
    />
  );
  // Example: narrow with the draft in front hides the chat, whatever `isChatExpanded` says; wide
  // with the chat folded hides it, whatever `isDraftInFront` says. The toggle in the chat's head
  // is then hidden as well, so the toolbar of the editor must show it or there would be no way
  // back.
  const isChatHidden = isNarrow ? isDraftInFront : !isChatExpanded;

  return (
    <div className={styles.panes}>
      {/* Both stay: what was undone in the draft can still be done again. */}
      <div className={styles.chat} data-is-alone={isNarrow} hidden={isChatHidden}>
        <Thread
          ref={thread}
          label={title}
          lastQuestion={questions.length}
          header={
            <header className={styles.head}>
              <h1 className={styles.title}>{title}</h1>
              {toggle}
            </header>
          }
          footer={
            <SessionComposer
              sessionId={sessionId}
              sources={currentSession.sources}
              onAddSource={session.addSource}
              onRemoveSource={session.removeSource}
              inputContext={inputContext}
              onRemoveContext={() => session.setInputContext(undefined)}
              isWaiting={isWaitingForResponse}
              onSubmit={post}
              onStop={session.stop}
            />
          }
        >
          <SessionMessages
            session={session}
            beginning={
              !draft.trim() && (
                <SessionBeginning
                  sessionId={sessionId}
                  currentTemplate={templateID}
                  onChooseTemplate={(id) => {
                    // The spread keeps the rest of the configuration, such as the chosen voice. An
                    // id of null is stored as it is and marks a draft without a template.
                    session.setDraftConfig({ ...found?.draftConfig, templateID: id });
                    thread.current?.focusPrompt();
                  }}
                  openLibrary={openLibrary}
                />
              )
            }
            isDraftShown={!isNarrow}
            onSubmit={post}
            onRetry={() => {
              // The same order as in `post`: edits first, then the repeated request.
              editor.current?.flushEdits();
              session.postAgain();
              thread.current?.focusPrompt();
            }}
            onChooseTone={chooseTone}
            onOpenVersion={(answerId) => {
              // Edits are handed over before another version takes the place of the text.
              editor.current?.flushEdits();
              session.openVersion(answerId);
              // Matters in a narrow window, where the version would otherwise open behind the
              // chat.
              setIsDraftInFront(true);
            }}
          />
        </Thread>
      </div>
      {/* Who presses into the draft or types there wants to write. */}
      <div
        className={styles.draft}
        hidden={isNarrow && !isDraftInFront}
        onPointerDownCapture={showAll}
        onKeyDownCapture={showAll}
      >
        <ComposeEditorPane
          ref={editor}
          currentSessionID={sessionId}
          markdownDraft={shownDraft}
          arrivedContent={session.arrivedDraft}
          setMarkdownContent={session.setMarkdownContent}
          postUserMessage={post}
          setInputContext={(context) => {
            // A selection is to be asked about in the chat, so the chat must be visible. Both
            // states are set because each counts in only one of the two window widths.
            session.setInputContext(context);
            setIsDraftInFront(false);
            setIsChatExpanded(true);
          }}
          isWaitingForResponse={isWaitingForResponse}
          isStreaming={isGrowing}
          isRewriting={isRewriting}
          isFullPage={isNarrow}
          openLibrary={openLibrary}
          additionalToolbarButtons={
            <>
              <OtherTextsButton
                texts={currentSession.otherTexts}
                draft={draft}
                onOpen={(markdown) => {
                  // As with a version, edits must reach the session before the other text is
                  // opened.
                  editor.current?.flushEdits();
                  session.openOtherText(markdown);
                }}
              />
              {(isNarrow || isChatHidden) && toggle}
            </>
          }
        />
      </div>
      {library}
    </div>
  );
}
