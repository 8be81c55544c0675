import type { Transformer } from '@lexical/markdown';
import type { CreateEditorArgs } from 'lexical';
import type { ReactNode, Ref } from 'react';

export interface MarkdownEditorProps {
  /** Names the editor. With another name, or another kind of content, begins a new editor. */
  namespace: string;
  contentType?: 'markdown' | 'plaintext';
  /** The text that the owner holds. Give each document its own `key`. */
  content?: string;
  /** Gets what the user writes, as soon as they pause for 150 ms. */
  onChangeContent?: (content: string) => void;
  /** For owners that save or cancel. */
  ref?: Ref<MarkdownEditorHandle>;
  editable?: boolean;
  /** The owner is writing: the user can only read, and undoes all of it in one step. */
  isStreaming?: boolean;
  isClickableLinks?: boolean;
  /** Shown while the document is empty. */
  placeholder?: ReactNode;
  /** The element that the text is edited in, a `ContentEditable` of the editor's library. */
  contentEditable?: ReactNode;
  /** Above the text. */
  toolbarPlugin?: ReactNode;
  /** Below the text; they may use the editor's context. */
  additionalPlugins?: ReactNode;
  transformers?: Transformer[];
  hasHorizontalScroll?: boolean;
  hasCellMerge?: boolean;
  hasCellBackgroundColor?: boolean;
  /** Logged when absent. */
  onError?: (error: Error) => void;
  initialConfig?: Partial<CreateEditorArgs>;
}

export interface MarkdownEditorHandle {
  /** Hands over at once what the user has just written: before saving and sending. */
  flushEdits(): void;
  /** Forgets it: before cancelling. */
  dropEdits(): void;
}
