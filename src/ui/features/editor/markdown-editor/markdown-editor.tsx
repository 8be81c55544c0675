import type { Transformer } from '@lexical/markdown';
import { CheckListPlugin } from '@lexical/react/LexicalCheckListPlugin';
import { ClickableLinkPlugin } from '@lexical/react/LexicalClickableLinkPlugin';
import { LexicalComposer } from '@lexical/react/LexicalComposer';
import { ContentEditable } from '@lexical/react/LexicalContentEditable';
import { LexicalErrorBoundary } from '@lexical/react/LexicalErrorBoundary';
import { LinkPlugin } from '@lexical/react/LexicalLinkPlugin';
import { ListPlugin } from '@lexical/react/LexicalListPlugin';
import { MarkdownShortcutPlugin } from '@lexical/react/LexicalMarkdownShortcutPlugin';
import { PlainTextPlugin } from '@lexical/react/LexicalPlainTextPlugin';
import { RichTextPlugin } from '@lexical/react/LexicalRichTextPlugin';
import { TablePlugin } from '@lexical/react/LexicalTablePlugin';
import type { CreateEditorArgs } from 'lexical';
import { type JSX, memo, type ReactNode, type Ref, useMemo } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { prose } from '#ui/design/prose/prose.css.ts';
import { PastePlugin } from '../clipboard/paste-plugin.tsx';
import { PlainCopyPlugin } from '../clipboard/plain-copy-plugin.tsx';
import { CodeColorsPlugin } from '../code/code-colors-plugin.tsx';
import { AutoLinksPlugin } from '../markdown/auto-links-plugin.ts';
import { defaultTransformers, withTables } from '../markdown/transformers.ts';
import { CellResizerPlugin } from '../tables/cell-resizer-plugin.tsx';
import { TableHoverActionsPlugin } from '../tables/table-hover-actions-plugin.tsx';
import { markdownConfig } from './editor-config.ts';
import * as styles from './markdown-editor.css.ts';
import type { EditBasis } from './owned-text.ts';
import { type MarkdownEditorHandle, OwnedTextPlugin } from './owned-text-plugin.tsx';
import { WritingKeysPlugin } from './writing-keys-plugin.tsx';

export interface MarkdownEditorProps {
  /** Names the editor. With another name, or another kind of content, begins a new editor. */
  namespace: string;
  contentType?: 'markdown' | 'plaintext';
  /** The text that the owner holds. Give each document its own `key`. */
  content?: string;
  /** The content as it has last come from elsewhere: undoing leaves it. */
  arrivedContent?: string | undefined;
  /** Gets what the user writes, as soon as they pause for 150 ms. */
  onChangeContent?: (content: string, basis: EditBasis) => void;
  /** For owners that save or cancel. What was written reaches the owner too when the editor goes. */
  ref?: Ref<MarkdownEditorHandle>;
  editable?: boolean;
  /** The owner is writing: the user can only read, and undoes all of it in one step. */
  isStreaming?: boolean;
  isClickableLinks?: boolean;
  /** Shown while the document is empty. */
  placeholder?: ReactNode;
  /** The element that the text is edited in: a `ContentEditable` of the library, and what is around it. */
  contentEditable?: JSX.Element;
  /** Stands above the text. */
  toolbarPlugin?: ReactNode;
  /** Stand below the text, and may use the editor's context. */
  additionalPlugins?: ReactNode;
  transformers?: Transformer[];
  /** For files of others: a table that nobody edits stays as it was written. */
  keepsTables?: boolean;
  hasHorizontalScroll?: boolean;
  hasCellMerge?: boolean;
  hasCellBackgroundColor?: boolean;
  /** When absent, errors are logged. */
  onError?: (error: Error) => void;
  initialConfig?: Partial<CreateEditorArgs>;
}

const log = tagged('MarkdownEditor');
const logError = (error: Error) =>
  log.errorRemoteNoPii('The editor has failed', error.name, error.stack?.split('\n')[1]);
const ignore = () => {};

/** Edits a text that somebody else holds, in markdown or plain. */
export function MarkdownEditor(props: MarkdownEditorProps) {
  const { namespace, contentType = 'markdown' } = props;
  return <Editor key={`${namespace}-${contentType}`} {...props} contentType={contentType} />;
}

function Editor({
  namespace,
  contentType,
  content = '',
  arrivedContent,
  onChangeContent = ignore,
  ref,
  editable = true,
  isStreaming = false,
  isClickableLinks = false,
  placeholder = null,
  contentEditable,
  toolbarPlugin,
  additionalPlugins,
  transformers = defaultTransformers,
  keepsTables = false,
  hasHorizontalScroll = true,
  hasCellMerge = false,
  hasCellBackgroundColor = false,
  onError = logError,
  initialConfig,
}: MarkdownEditorProps) {
  const { t } = useTranslation();
  const isMarkdown = contentType === 'markdown';
  const allTransformers = useMemo(() => withTables(transformers), [transformers]);
  const TextPlugin = isMarkdown ? RichTextPlugin : PlainTextPlugin;
  const text = contentEditable ?? (
    <ContentEditable
      aria-label={editable ? t('document_content_type') : undefined}
      className={joinClasses(
        styles.text,
        isMarkdown ? prose : styles.plainText,
        isClickableLinks && styles.withOpenLinks,
      )}
    />
  );
  return (
    <LexicalComposer
      initialConfig={{
        namespace,
        onError,
        editable: editable && !isStreaming,
        // The owner's text comes at once.
        editorState: null,
        ...(isMarkdown && markdownConfig(allTransformers)),
        ...initialConfig,
      }}
    >
      {toolbarPlugin}
      <TextPlugin
        contentEditable={text}
        placeholder={<div className={styles.placeholder}>{placeholder}</div>}
        ErrorBoundary={LexicalErrorBoundary}
      />
      {additionalPlugins}
      {isMarkdown && (
        <MarkdownPlugins
          transformers={allTransformers}
          isClickableLinks={isClickableLinks}
          hasHorizontalScroll={hasHorizontalScroll}
          hasCellMerge={hasCellMerge}
          hasCellBackgroundColor={hasCellBackgroundColor}
        />
      )}
      <OwnedTextPlugin
        ref={ref}
        content={content}
        arrivedContent={arrivedContent}
        onChangeContent={onChangeContent}
        isStreaming={isStreaming}
        editable={editable}
        transformers={isMarkdown ? allTransformers : undefined}
        keepsTables={keepsTables}
      />
    </LexicalComposer>
  );
}

interface MarkdownPluginsProps
  extends Required<
    Pick<
      MarkdownEditorProps,
      | 'transformers'
      | 'isClickableLinks'
      | 'hasHorizontalScroll'
      | 'hasCellMerge'
      | 'hasCellBackgroundColor'
    >
  > {}

/** Plugins don't have to look at every text that the owner gets. */
const MarkdownPlugins = memo(function MarkdownPlugins({
  transformers,
  isClickableLinks,
  ...tables
}: MarkdownPluginsProps) {
  return (
    <>
      <ListPlugin />
      <CheckListPlugin />
      <WritingKeysPlugin />
      <LinkPlugin />
      <AutoLinksPlugin />
      {isClickableLinks && <ClickableLinkPlugin />}
      <MarkdownShortcutPlugin transformers={transformers} />
      <PastePlugin transformers={transformers} />
      <PlainCopyPlugin transformers={transformers} />
      <TableHoverActionsPlugin />
      <CellResizerPlugin />
      <TablePlugin {...tables} />
      <CodeColorsPlugin />
    </>
  );
});
