import { memo } from 'react';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chart } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './item-card.css.ts';
import { AgentCallCard, CommandCard, FileChangeCard, ToolCallCard } from './item-cards.tsx';
import { isSimpleItem, simpleItemIcons, simpleItemText } from './thinking-items.ts';

/** One thing that an agent did on the way to its answer. */
export const ThinkingItemView = memo(function ThinkingItemView({ item }: { item: CoworkItem }) {
  if (isSimpleItem(item)) {
    return (
      <div className={styles.line}>
        <UIIcon
          src={simpleItemIcons[item.type]}
          width={14}
          height={14}
          className={styles.lineIcon}
        />
        {simpleItemText(item)}
      </div>
    );
  }
  switch (item.type) {
    case 'commandExecution':
      return <CommandCard item={item} />;
    case 'fileChange':
      return <FileChangeCard item={item} />;
    case 'mcpToolCall':
      return <ToolCallCard item={item} />;
    case 'collabAgentToolCall':
      return <AgentCallCard item={item} />;
    case 'coworkTokenUsage':
      return <UsageRow item={item} />;
    default:
      return null;
  }
});

/** What one call of the model took. */
function UsageRow({ item }: { item: Extract<CoworkItem, { type: 'coworkTokenUsage' }> }) {
  const { t } = useTranslation();
  const { usage, modelContextWindow } = item;
  const contextPercent = modelContextWindow
    ? Math.round((usage.totalTokens / modelContextWindow) * 100)
    : undefined;
  return (
    <div className={styles.line}>
      <UIIcon src={Chart} width={14} height={14} className={styles.lineIcon} />
      {contextPercent === undefined
        ? t('cowork_token_usage_detail_compact_no_context', { ...usage })
        : t('cowork_token_usage_detail_compact', { ...usage, contextPercent })}
    </div>
  );
}
