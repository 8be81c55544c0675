/*
 * Shows a markdown draft as an editable page with a fixed toolbar and a second toolbar for
 * selected text. The markdown comes in as a property and goes into the markdown editor; what the
 * user writes comes back through its change callback, is noted in a ref and then handed to the
 * owner. Two hooks watch the scrolling element: one keeps the end of a growing draft in sight, the
 * other marks what an answer has changed. A forwarded handle lets the owner flush or drop edits
 * and read the selection.
 */
import { ContentEditable } from '@lexical/react/LexicalContentEditable';
import { AudioLines } from 'lucide-react';
import { type ReactNode, type Ref, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { prose } from '#ui/design/prose/prose.css.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { formatButtonClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import * as editorStyles from '../markdown-editor/markdown-editor.css.ts';
import { MarkdownEditor } from '../markdown-editor/markdown-editor.tsx';
import type { EditBasis } from '../markdown-editor/owned-text.ts';
import type { MarkdownEditorHandle } from '../markdown-editor/owned-text-plugin.tsx';
import type { SelectionAction } from '../toolbars/selection-actions.ts';
import { ComposeSelectionLoggerPlugin } from '../toolbars/selection-logger-plugin.tsx';
import { SelectionToolbarPlugin } from '../toolbars/selection-toolbar-plugin.tsx';
import { StaticToolbarPlugin } from '../toolbars/static-toolbar-plugin.tsx';
import * as toolbarStyles from '../toolbars/toolbars.css.ts';
import * as styles from './compose-editor.css.ts';
import { CopyDraftButton } from './copy-draft-button.tsx';
import { ExportDraftButton } from './export-draft-button.tsx';
import { useFollowPen } from './use-follow-pen.ts';
import { useFreshWords } from './use-fresh-words.ts';

/**
 * The flags close different things: waiting closes the selection actions, streaming closes the
 * export, and either one closes the button for tones. Rewriting has an effect only together with
 * streaming.
 */
export interface ComposeEditorProps {
  /**
   * The whole draft, not a part added to it. When it holds nothing but white space, copying and
   * exporting are disabled.
   */
  markdownContent: string;
  /** The draft as it has last come from another machine: undoing leaves it. */
  arrivedContent?: string | undefined;
  /**
   * The basis is passed on just as the markdown editor gives it.
   */
  onChangeContent: (markdown: string, basis: EditBasis) => void;
  /** The assistant thinks. The user may write on, and ask it nothing more. */
  isWaitingForResponse: boolean;
  /** The assistant writes into the editor. */
  isStreaming?: boolean;
  /** In a draft that was there before: the pen is somewhere in it, and the reader stays where they are. */
  isRewriting?: boolean;
  /**
   * The action arrives with the selection read from the editor at the moment of the choice.
   */
  onTriggerSelectionAction: (action: SelectionAction) => void;
  /** Offers only formats for what is selected, and nothing of the assistant. */
  disableSelectionActions?: boolean;
  /** Shows the user's templates and tones. Without it there is no button for them. */
  openLibrary?: ((tab: 'templates' | 'tones') => void) | undefined;
  /** Buttons at the end of the toolbar. */
  additionalToolbarButtons?: ReactNode;
  /** The editor has the window for itself. */
  isFullPage?: boolean;
  /**
   * Should keep its identity between renders: the memoised page below depends on it and is built
   * anew for each new function.
   */
  logComposeEvent: LogComposeEvent;
  /** The request whose answer wrote the draft, for analytics. */
  assistRequestId?: string | undefined;
  /** Hands over what the user has just written, before it is sent. */
  ref?: Ref<MarkdownEditorHandle>;
}

const log = tagged('ComposeEditor');
/**
 * Passes on the name of the error only, so its message stays out of the log.
 */
const logError = (error: Error) => log.errorRemoteNoPii('The editor has failed', error.name);
const Tone = createGlyph(AudioLines);

/** A draft as a page, with everything that can be done with it. */
export function ComposeEditor({
  markdownContent,
  arrivedContent,
  onChangeContent,
  isWaitingForResponse,
  isStreaming = false,
  isRewriting = false,
  onTriggerSelectionAction,
  disableSelectionActions = false,
  openLibrary,
  additionalToolbarButtons,
  isFullPage = false,
  logComposeEvent,
  assistRequestId,
  ref,
}: ComposeEditorProps) {
  const { t } = useTranslation();
  // The inner editor's handle. It serves the owner's ref as well as the selection actions, which
  // read the selection through it.
  const editor = useRef<MarkdownEditorHandle>(null);
  // The handle is made once, yet each method looks up the inner editor when it is called. While no
  // editor is mounted, the calls do nothing and the selection is undefined.
  useImperativeHandle(
    ref,
    () => ({
      flushEdits: () => editor.current?.flushEdits(),
      dropEdits: () => editor.current?.dropEdits(),
      readSelection: () => editor.current?.readSelection(),
    }),
    [],
  );
  // Covers the whole time from the question to the end of the answer. Its fall back to false is
  // what lets the new sentences be marked.
  const isBusy = isStreaming || isWaitingForResponse;
  // Turns true with the first pixel scrolled, and gives the toolbar its style for lying over text.
  const [isScrolled, setIsScrolled] = useState(false);
  const scroller = useRef<HTMLDivElement>(null);
  // A draft written from nothing grows at its end, so the page may scroll along. In a rewrite this
  // stays false, which leaves the scroll position and the streaming style alone.
  const isGrowing = isStreaming && !isRewriting;
  useFollowPen(scroller, isGrowing, markdownContent);
  /** What the user has last written. */
  const typed = useRef('');
  // Once busy ends, sentences found neither in the earlier draft nor in the typed text are
  // highlighted for 6000 milliseconds. If the draft was blank before, nothing is marked.
  useFreshWords(scroller, isBusy, markdownContent, typed);

  // Scrolling and each streamed piece render this component again. The memo returns the same
  // element then, so React can skip the page; anything used inside must be listed as a dependency,
  // or it goes stale.
  const text = useMemo(
    () => (
      <section
        ref={scroller}
        className={styles.scroller}
        aria-label={t('shared_conversation_draft_label')}
        onScroll={({ currentTarget }) => setIsScrolled(currentTarget.scrollTop > 0)}
        onCopy={({ currentTarget }) => {
          // A copy counts only if the selection starts inside this element and isn't empty.
          // Without a selection the node is null, which no element contains, so nothing is logged.
          const selection = getSelection();
          const isInside = currentTarget.contains(selection?.anchorNode ?? null);
          if (!isInside || selection?.isCollapsed) return;
          logComposeEvent(
            formatButtonClickEvent({ actionType: 'copy_from_keyboard', assistRequestId }),
          );
        }}
      >
        <ContentEditable
          className={joinClasses(
            prose,
            editorStyles.text,
            editorStyles.withOpenLinks,
            styles.page,
            isGrowing && styles.streaming,
          )}
          aria-label={t('document_content_type')}
          aria-placeholder={t('compose_editor_placeholder_title')}
          placeholder={
            <div className={joinClasses(prose, styles.placeholder)}>
              <h1>{t('compose_editor_placeholder_title')}</h1>
              <p>{t('compose_editor_placeholder_body')}</p>
            </div>
          }
        />
      </section>
    ),
    [t, logComposeEvent, assistRequestId, isGrowing],
  );

  // These go into the toolbar, below the editor's provider, because the copy and export buttons
  // take the editor from its context. The status element stays mounted while its content comes and
  // goes, so that screen readers notice the change.
  const buttons = (
    <>
      {openLibrary && (
        <>
          <span className={toolbarStyles.separator} />
          <Button
            variant="borderless"
            className={styles.quiet}
            withIconStart={<UIIcon src={Tone} size="small" />}
            disabled={isBusy}
            onClick={() => openLibrary('tones')}
          >
            {t('compose_tones_menu_title')}
          </Button>
        </>
      )}
      <span className={toolbarStyles.spacer} />
      <span role="status" className={styles.drafting}>
        {isBusy && (
          <>
            <Spinner size="xsmall" aria-hidden />
            {t('compose_message_waiting_for_response_drafting')}
          </>
        )}
      </span>
      <CopyDraftButton
        markdown={markdownContent}
        logComposeEvent={logComposeEvent}
        assistRequestId={assistRequestId}
      />
      <ExportDraftButton
        markdown={markdownContent}
        disabled={isStreaming}
        logComposeEvent={logComposeEvent}
        assistRequestId={assistRequestId}
      />
      {additionalToolbarButtons}
    </>
  );

  return (
    <div className={styles.pane}>
      <MarkdownEditor
        ref={editor}
        namespace="ComposeNewPost"
        onError={logError}
        content={markdownContent}
        arrivedContent={arrivedContent}
        onChangeContent={(markdown, basis) => {
          // Must be noted before the owner hears of it: the owner may render at once, and the
          // user's own words would then be marked as the assistant's. A ref is enough, since
          // nothing on screen shows this value.
          typed.current = markdown;
          onChangeContent(markdown, basis);
        }}
        isClickableLinks
        isStreaming={isStreaming}
        contentEditable={text}
        toolbarPlugin={
          <StaticToolbarPlugin
            logComposeEvent={logComposeEvent}
            isStreaming={isStreaming}
            shouldCenterHeader={isFullPage}
            additionalButtons={buttons}
            className={isScrolled ? styles.overText : undefined}
          />
        }
        additionalPlugins={
          <>
            <ComposeSelectionLoggerPlugin logComposeEvent={logComposeEvent} />
            <SelectionToolbarPlugin
              onTriggerSelectionAction={(action) =>
                onTriggerSelectionAction({
                  ...action,
                  selection: editor.current?.readSelection(),
                })
              }
              logComposeEvent={logComposeEvent}
              disableSelectionActions={disableSelectionActions || isWaitingForResponse}
              assistRequestId={assistRequestId}
            />
          </>
        }
      />
    </div>
  );
}
