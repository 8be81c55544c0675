/**
 * The editor of texts in markdown: the draft of a chat or a compose session, and any other text that
 * its owner holds as a string. Both stand below a `ComposeAnalyticsContextProvider`.
 */

// A draft with its toolbars

export { ComposeEditor, type ComposeEditorProps } from './compose-editor/compose-editor.tsx';
export {
  ComposeEditorPane,
  type ComposeEditorPaneProps,
} from './compose-editor/compose-editor-pane.tsx';
export { createCloudDoc } from './compose-editor/create-cloud-doc.ts';

// The editor alone, and buttons for it

export type { DraftSelection } from './markdown/read-selection.ts';
export { MarkdownEditor, type MarkdownEditorProps } from './markdown-editor/markdown-editor.tsx';
export type { EditBasis } from './markdown-editor/owned-text.ts';
export type { MarkdownEditorHandle } from './markdown-editor/owned-text-plugin.tsx';
export {
  type FormatAction,
  FormatToolbar,
  type FormatToolbarProps,
} from './toolbars/format-toolbar.tsx';
export type {
  SelectionAction,
  SelectionActionType,
  SelectionEditRequest,
  SelectionInputContext,
} from './toolbars/selection-actions.ts';
