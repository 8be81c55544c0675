/*
 * Shows a text file in the shared editor, to read or to write in, with banners above it for a
 * failed save and for a changed file. It holds no state: the text comes in as content and leaves
 * through onWrite. Two plugins run inside the editor, one that reports the selected lines and one
 * that moves the focus when editing begins or ends.
 */
import type { Ref } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Banner } from '#ui/design/banner/banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import {
  type FormatAction,
  FormatToolbar,
  MarkdownEditor,
  type MarkdownEditorHandle,
} from '#ui/features/editor/entry.ts';
import {
  ComposeAnalyticsContextProvider,
  useComposeAnalyticsContext,
} from '#ui/page/compose-analytics/compose-analytics.tsx';
import type { SelectedLines } from './active-file.ts';
import * as styles from './files.css.ts';
import { KeyboardPlugin } from './keyboard-plugin.ts';
import { SelectedLinesPlugin } from './selected-lines-plugin.tsx';

/**
 * The dividers part three groups: styles of letters, headings, and list with link.
 */
const formatActions: readonly FormatAction[] = [
  ...(['bold', 'italic', 'strikethrough', 'divider'] as const),
  ...(['h1', 'h2', 'h3', 'divider', 'list', 'link'] as const),
];

export interface TextEditorViewProps {
  fileName: string;
  /**
   * Decides the type of the editor's content, whether there can be a toolbar or clickable links,
   * and how selected lines are counted.
   */
  isMarkdown: boolean;
  isEditing: boolean;
  /**
   * Besides showing the alert, a change of this makes KeyboardPlugin set the focus again.
   */
  hasSaveFailed: boolean;
  /**
   * What the editor is given. It may be spelled differently from fileText, so don't count lines by
   * it.
   */
  content: string;
  /** The text as it is in the file, by which lines are counted. */
  fileText: string;
  onWrite: (content: string) => void;
  editorRef: Ref<MarkdownEditorHandle>;
  /**
   * Gets undefined when the selection is given up, or when the editor goes while lines are
   * selected.
   */
  onSelectLines: (lines: SelectedLines | undefined) => void;
  /** Somebody else has changed the file. */
  hasChanged: boolean;
  /**
   * Nobody asks about unsaved edits here; TextFilePreview does that before it loads.
   */
  onRefresh: () => void;
}

/** A text to read, and to write in. */
export function TextEditorView({
  fileName,
  isMarkdown,
  isEditing,
  hasSaveFailed,
  content,
  fileText,
  onWrite,
  editorRef,
  onSelectLines,
  hasChanged,
  onRefresh,
}: TextEditorViewProps) {
  const { t } = useTranslation();
  // KeyboardPlugin looks for the closest section when editing ends. It must stay around the
  // editor, and its tabIndex of 0 is what lets it take the focus then.
  return (
    <>
      {hasSaveFailed && (
        <Banner type="alert" className={styles.banner}>
          <Banner.Message>{t('cowork_markdown_save_error')}</Banner.Message>
        </Banner>
      )}
      {hasChanged && (
        <Banner type="attention" role="status" className={styles.banner}>
          <Banner.Message>{t('cowork_file_updated_banner')}</Banner.Message>
          <Banner.Actions>
            <Button variant="outline" size="small" onClick={onRefresh}>
              {t('cowork_file_updated_refresh')}
            </Button>
          </Banner.Actions>
        </Banner>
      )}
      <ComposeAnalyticsContextProvider>
        <section className={styles.text} aria-label={fileName} tabIndex={isEditing ? undefined : 0}>
          <MarkdownEditor
            ref={editorRef}
            namespace="CoworkTextPreview"
            contentType={isMarkdown ? 'markdown' : 'plaintext'}
            content={content}
            onChangeContent={onWrite}
            editable={isEditing}
            isClickableLinks={isMarkdown && !isEditing}
            keepsTables
            toolbarPlugin={isMarkdown && isEditing && <Formats />}
            additionalPlugins={
              <>
                <SelectedLinesPlugin
                  fileText={fileText}
                  isMarkdown={isMarkdown}
                  onSelectLines={onSelectLines}
                />
                <KeyboardPlugin hasSaveFailed={hasSaveFailed} />
              </>
            }
          />
        </section>
      </ComposeAnalyticsContextProvider>
    </>
  );
}

/**
 * A component of its own, so that its hook runs below ComposeAnalyticsContextProvider. Called in
 * TextEditorView, the hook would stand above that provider and not get its context.
 */
function Formats() {
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'cowork_file_preview',
  });
  return (
    <div className={styles.formats}>
      <FormatToolbar formatActions={formatActions} logComposeEvent={logComposeEvent} />
    </div>
  );
}
