/**
 * The editor of texts in markdown: the draft of a chat or a compose session, and any other text that
 * its owner holds as a string.
 */

export type { ComposeEditorProps } from './compose-editor/compose-editor.tsx';
/** A draft with its toolbars. */
export type { ComposeEditorPaneProps } from './compose-editor/compose-editor-pane.tsx';
/** The editor alone. */
export { MarkdownEditor, type MarkdownEditorProps } from './markdown-editor/markdown-editor.tsx';
export type { MarkdownEditorHandle } from './markdown-editor/owned-text-plugin.tsx';
export type { FormatAction, FormatToolbarProps } from './toolbars/format-toolbar.tsx';
export type * from './toolbars/selection-actions.ts';
