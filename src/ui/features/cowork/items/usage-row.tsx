/*
 * Draws one line with the token counts of a single usage item, and the share of the context window
 * where its size is known.
 */
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chart } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './item-card.css.ts';

/** What one call of the model took. */
export function UsageRow({ item }: { item: Extract<CoworkItem, { type: 'coworkTokenUsage' }> }) {
  const { t } = useTranslation();
  const { usage, modelContextWindow } = item;
  // A missing or zero window gives undefined, which avoids dividing by zero and picks the text
  // without a percentage. 50,000 of 200,000 tokens gives 25.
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
