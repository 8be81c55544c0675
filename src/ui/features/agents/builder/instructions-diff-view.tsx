/*
 * Shows line by line how one version's instructions differ from another's. The two texts are
 * compared, long unchanged stretches are folded, and the result goes to a table, or a message
 * takes its place when nothing differs.
 */
import { useMemo } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { collapseUnchangedLines, computeLineDiff } from '#runtime/text/line-diff.ts';
import { LineDiffTable } from '#ui/design/line-diff/line-diff-table.tsx';
import * as styles from './builder-details.css.ts';

/** Unchanged lines around each change. */
const context = 3;

export interface InstructionsDiffViewProps {
  previousPrompt: string;
  previousVersionNumber: number;
  currentPrompt: string;
  currentVersionNumber: number;
}

/** What has become of the instructions from one version to another. */
export function InstructionsDiffView({
  previousPrompt,
  previousVersionNumber,
  currentPrompt,
  currentVersionNumber,
}: InstructionsDiffViewProps) {
  const { t } = useTranslation();
  // The comparison is redone only when one of the texts changes. `hasDifferences` comes from the
  // full diff; folding replaces just the lines.
  const { hasDifferences, lines } = useMemo(() => {
    const diff = computeLineDiff(previousPrompt, currentPrompt);
    return { ...diff, lines: collapseUnchangedLines(diff.lines, context) };
  }, [previousPrompt, currentPrompt]);
  // Names both the section and the table, and the message, too, if there are no changes, so that a
  // screen reader tells which versions are meant.
  const label = t('apps_v3_instructions_prompt_diff_label', {
    previous: previousVersionNumber,
    current: currentVersionNumber,
  });
  if (!hasDifferences) {
    return (
      <InstructionsDiffMessage
        label={label}
        message={t('apps_v3_instructions_prompt_diff_no_changes')}
      />
    );
  }
  return (
    <section aria-label={label} className={styles.changes}>
      <LineDiffTable label={label} lines={lines} />
    </section>
  );
}

/** Stands where the changes would. */
export function InstructionsDiffMessage({ message, label }: { message: string; label?: string }) {
  // As a status it is announced politely when its text changes. The label is optional, since a
  // caller that is still loading has no result to name.
  return (
    <div role="status" aria-label={label} className={styles.diffMessage}>
      {message}
    </div>
  );
}
