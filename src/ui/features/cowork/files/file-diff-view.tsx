/*
 * Compares two versions of a text and draws the result as a table of lines. One hook result feeds
 * both the toolbar and the body, so the two speak about the same pair of versions. The body shows
 * a notice, a failure with a retry button, the comparison, or a spinner. The comparison itself
 * runs in an inner component, which is drawn only once both texts are there.
 */
import { useMemo } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { collapseUnchangedLines, computeLineDiff } from '#runtime/text/line-diff.ts';
import { Button } from '#ui/design/button/button.tsx';
import { LineDiffTable } from '#ui/design/line-diff/line-diff-table.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import * as styles from './files.css.ts';
import type { OpenedFile } from './find-moved.ts';
import { isMarkdownFileName } from './text-files.ts';
import { useDiffVersions } from './use-diff-versions.ts';
import { VersionToolbar } from './version-toolbar.tsx';

/** Unchanged lines around each change. */
const context = 3;

export interface FileDiffViewProps {
  opened: OpenedFile;
  fileName: string;
}

/** What has become of a text from one version to another. */
export function FileDiffView({ opened, fileName }: FileDiffViewProps) {
  const { t } = useTranslation();
  const versions = useDiffVersions(opened);
  // The order of the checks below decides when several hold: a text that is too long wins over an
  // error, an error over texts. The spinner is what remains when none of them is set.
  const { texts, isTooLong, isError, retry } = versions;
  return (
    <>
      <VersionToolbar {...versions} />
      {isTooLong ? (
        <div className={styles.message}>{t('cowork_file_too_large_to_compare')}</div>
      ) : isError ? (
        <div className={styles.message} role="alert">
          {t('cowork_markdown_load_error')}
          <Button variant="outline" size="small" onClick={retry}>
            {t('cowork_retry')}
          </Button>
        </div>
      ) : texts ? (
        <DiffContent
          oldText={texts.old}
          newText={texts.new}
          isCode={!isMarkdownFileName(fileName)}
          label={`${t('cowork_view_changes')}: ${fileName}`}
        />
      ) : (
        <div className={styles.message} role="status">
          <Spinner size="small" aria-valuetext={t('cowork_markdown_loading')} />
        </div>
      )}
    </>
  );
}

interface DiffContentProps {
  oldText: string;
  newText: string;
  isCode: boolean;
  label: string;
}

function DiffContent({ oldText, newText, isCode, label }: DiffContentProps) {
  const { t } = useTranslation();
  // Comparing can be slow, so it happens again only for other texts, not for another label or
  // font.
  const { hasDifferences, lines } = useMemo(() => {
    const diff = computeLineDiff(oldText, newText);
    return { ...diff, lines: collapseUnchangedLines(diff.lines, context) };
  }, [oldText, newText]);
  // Equal texts are an ordinary result, and get a sentence in place of the table.
  if (!hasDifferences) return <div className={styles.message}>{t('cowork_no_differences')}</div>;
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls by key
    <section className={styles.changes} aria-label={label} tabIndex={0}>
      <LineDiffTable label={label} lines={lines} font={isCode ? 'code' : 'text'} />
    </section>
  );
}
