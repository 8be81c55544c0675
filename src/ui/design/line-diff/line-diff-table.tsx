import { useEffect, useRef, useState } from 'react';
import { t } from '#i18n/i18n.ts';
import type { DiffLine } from '#runtime/text/line-diff.ts';
import { joinClasses } from '../element/join-classes.ts';
import { visuallyHidden } from '../element/visually-hidden.css.ts';
import * as styles from './line-diff-table.css.ts';

export interface LineDiffTableProps {
  /** Read aloud: "Changes from Version 1 to Version 2". */
  label: string;
  /** From `collapseUnchangedLines`. */
  lines: readonly DiffLine[];
  /** Code has letters of one width; prose, in the text font, is easier to read. */
  font?: 'text' | 'code';
  className?: string;
}

/** Rows that are drawn at once; more come as the reader gets near their end. */
const pageLength = 400;

/** Two versions of a text, line by line: what was removed, what was added, and a little around it. */
export function LineDiffTable({ label, lines, font = 'text', className }: LineDiffTableProps) {
  const [limit, setLimit] = useState(pageLength);
  const endRef = useRef<HTMLTableRowElement>(null);
  const hasMore = limit < lines.length;

  // biome-ignore lint/correctness/useExhaustiveDependencies: after each page it watches for the next one
  useEffect(() => {
    const end = endRef.current;
    if (!end) return;
    const observer = new IntersectionObserver(
      (entries) => entries.at(-1)?.isIntersecting && setLimit(limit + pageLength),
      { rootMargin: '1000px' },
    );
    observer.observe(end);
    return () => observer.disconnect();
  }, [hasMore, limit]);

  return (
    <table className={joinClasses('tvm-LineDiffTable', styles.table({ font }), className)}>
      <caption className={visuallyHidden}>{label}</caption>
      <colgroup>
        <col className={styles.numberColumn} />
        <col className={styles.numberColumn} />
        <col className={styles.signColumn} />
        <col />
      </colgroup>
      <thead className={visuallyHidden}>
        <tr>
          <th scope="col">{t('apps_v3_instructions_prompt_diff_previous_line_header')}</th>
          <th scope="col">{t('apps_v3_instructions_prompt_diff_current_line_header')}</th>
          <th scope="col">{t('apps_v3_instructions_prompt_diff_change_header')}</th>
          <th scope="col">{t('apps_v3_instructions_prompt_diff_content_header')}</th>
        </tr>
      </thead>
      <tbody>
        {lines.slice(0, limit).map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines may repeat, and never move
          <Row key={index} line={line} />
        ))}
        {hasMore && (
          <tr ref={endRef} aria-hidden>
            <td colSpan={4} className={styles.separator} />
          </tr>
        )}
      </tbody>
    </table>
  );
}
LineDiffTable.displayName = 'LineDiffTable';

const signs = { added: '+', removed: '-', unchanged: ' ' };

function Row({ line: { type, text, oldLineNumber, newLineNumber } }: { line: DiffLine }) {
  if (type === 'separator') {
    return (
      <tr data-change={type}>
        <td
          colSpan={4}
          className={styles.separator}
          aria-label={t('apps_v3_instructions_prompt_diff_separator')}
        >
          ...
        </td>
      </tr>
    );
  }
  return (
    <tr data-change={type} className={styles.row[type]}>
      <td className={styles.number}>{oldLineNumber}</td>
      <td className={styles.number}>{newLineNumber}</td>
      <td className={styles.sign}>{signs[type]}</td>
      <td className={styles.text}>{text}</td>
    </tr>
  );
}
