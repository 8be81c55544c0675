/*
 * Shows for how many seconds an answer was thought about, as a button that opens the steps and
 * documents behind it, or as plain text where there are none. Both are taken from the progress
 * updates of the answer. Whether it is open is kept here and starts as closed.
 */
import { useId, useState } from 'react';
import type { AssistantMessage } from '#chat-model/conversation.ts';
import { pastProgressSteps } from '#chat-model/progress.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './progress.css.ts';
import { ReadDocuments } from './read-documents.tsx';
import { PastSteps } from './server-driven-progress.tsx';

/** How long the assistant thought before it wrote, and on request what it did. */
export function ThoughtSummary({ answer }: { answer: AssistantMessage }) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  // Like the other hooks, this has to run before the early return below, as their order must be
  // the same in each drawing.
  const id = useId();
  const { thoughtDurationMs, progressUpdates = [] } = answer;
  // A missing duration counts as 0. Rounding comes before the comparison: 1499 ms give 1 and show
  // nothing, 1500 ms give 2.
  const seconds = Math.round((thoughtDurationMs ?? 0) / 1000);
  // Who hardly had to wait needn't be told why.
  if (seconds < 2) return null;
  const summary = t('conversation_step_history_summary', { seconds });
  const steps = pastProgressSteps(progressUpdates);
  const documents = progressUpdates.flatMap(({ context }) => context);
  if (steps.length + documents.length === 0) return <div className={styles.line}>{summary}</div>;
  return (
    <div className={styles.progress}>
      <StylelessButton
        className={styles.toggle}
        aria-expanded={isOpen}
        aria-controls={id}
        onClick={() => setIsOpen(!isOpen)}
      >
        {summary}
        <UIIcon src={ChevronRight} width={14} height={14} className={styles.chevron} />
      </StylelessButton>
      <div id={id} hidden={!isOpen}>
        {steps.length > 0 && <PastSteps steps={steps} />}
        <ReadDocuments documents={documents} />
      </div>
    </div>
  );
}
