import type { SelectionEditRequest, SelectionInputContext } from '../toolbars/selection-actions.ts';
import type { ComposeEditorProps } from './compose-editor.tsx';

export interface ComposeEditorPaneProps
  extends Pick<
    ComposeEditorProps,
    | 'isWaitingForResponse'
    | 'isStreaming'
    | 'disableSelectionActions'
    | 'openLibrary'
    | 'additionalToolbarButtons'
    | 'isFullPage'
    | 'assistRequestId'
  > {
  /** The draft. When absent, it is the one among the artifacts. */
  markdownDraft?: string | undefined;
  artifacts?: readonly unknown[];
  /** Gets what the user writes. */
  setMarkdownContent: (markdown: string) => void;
  /** The compose session or the chat that the draft belongs to. */
  currentSessionID: string;
  /** Asks for a change of the selected text. Both may be absent with `disableSelectionActions`. */
  postUserMessage?: (request: SelectionEditRequest) => void;
  /** The user's next message is about the selected text. */
  setInputContext?: (context: SelectionInputContext) => void;
}
