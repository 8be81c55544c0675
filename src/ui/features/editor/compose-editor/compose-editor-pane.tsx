import { findMarkdownDraft } from '#chat-model/markdown-draft.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import type { EditBasis } from '../markdown-editor/owned-text.ts';
import { ComposeEditor, type ComposeEditorProps } from './compose-editor.tsx';
import {
  type SelectionActionHandlerOptions,
  useSelectionActionHandler,
} from './use-selection-action-handler.ts';

export interface ComposeEditorPaneProps
  extends Pick<
      ComposeEditorProps,
      | 'arrivedContent'
      | 'isWaitingForResponse'
      | 'isStreaming'
      | 'isRewriting'
      | 'disableSelectionActions'
      | 'openLibrary'
      | 'additionalToolbarButtons'
      | 'isFullPage'
      | 'assistRequestId'
      | 'ref'
    >,
    Partial<Pick<SelectionActionHandlerOptions, 'postUserMessage' | 'setInputContext'>> {
  /** The draft. When absent, it is the one among the artifacts. */
  markdownDraft?: string | undefined;
  artifacts?: readonly unknown[];
  setMarkdownContent: (markdown: string, basis: EditBasis) => void;
  /** The compose session or the chat that the draft belongs to. */
  currentSessionID: string;
}

/** The draft of a session or a chat. */
export function ComposeEditorPane({
  markdownDraft,
  artifacts = [],
  setMarkdownContent,
  currentSessionID,
  postUserMessage,
  setInputContext,
  assistRequestId,
  ...others
}: ComposeEditorPaneProps) {
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_editor_pane',
    currentSessionID,
  });
  const onTriggerSelectionAction = useSelectionActionHandler({
    currentSessionID,
    postUserMessage,
    setInputContext,
    assistRequestId,
  });
  return (
    <ComposeEditor
      {...others}
      // What was just written in one draft never gets into another one.
      key={currentSessionID}
      markdownContent={markdownDraft ?? findMarkdownDraft(artifacts)?.markdownContent ?? ''}
      onChangeContent={setMarkdownContent}
      onTriggerSelectionAction={onTriggerSelectionAction}
      logComposeEvent={logComposeEvent}
      assistRequestId={assistRequestId}
    />
  );
}
