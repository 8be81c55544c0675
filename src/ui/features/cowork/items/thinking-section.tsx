import { useState } from 'react';
import type { ThinkingItem } from '#chat-model/cowork/item-kinds.ts';
import { countSteps } from '#chat-model/cowork/turn-state.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { isThinkingItemVisible } from './thinking-kinds.tsx';
import { ThinkingRows } from './thinking-rows.tsx';
import * as styles from './thinking-section.css.ts';
import { useUsageSummary } from './use-usage-summary.ts';

export interface ThinkingSectionProps {
  items: readonly ThinkingItem[];
  /** The agent is at it. Then the section is open, unless the user closes it. */
  isStreaming?: boolean;
}

/** One quiet line for all that an agent did between two messages, which opens. */
export function ThinkingSection({ items, isStreaming = false }: ThinkingSectionProps) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(isStreaming);
  const [wasStreaming, setWasStreaming] = useState(isStreaming);
  if (wasStreaming !== isStreaming) {
    setWasStreaming(isStreaming);
    setIsOpen(isStreaming);
  }
  const rows = items.filter(isThinkingItemVisible);
  const count = countSteps(items);
  const summary = [
    count > 0 && t('cowork_background_task_took_steps', { count }),
    useUsageSummary(items),
  ].filter(Boolean);
  const label = t('cowork_thinking_label');
  const text = (isStreaming || summary.length === 0 ? [label, ...summary] : summary).join(' · ');
  const title = isStreaming ? <ShimmerText>{text}</ShimmerText> : text;
  if (rows.length === 0) return isStreaming && <div className={styles.head}>{title}</div>;
  return (
    // The log says that the agent thinks, and what it answers: each step between would hold that up.
    <div className={styles.section} aria-live="off">
      <StylelessButton
        className={styles.head}
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        {title}
        <UIIcon src={ChevronRight} width={14} height={14} className={styles.chevron} />
      </StylelessButton>
      {isOpen && <ThinkingRows items={rows} isGrowing={isStreaming} />}
    </div>
  );
}
