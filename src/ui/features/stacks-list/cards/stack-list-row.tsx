import { deepEqual } from 'fast-equals';
import { memo } from 'react';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { stackModifiedMs } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import {
  ShareStackButton,
  StackAccessLine,
  StackPinButton,
} from '#ui/features/stack-sharing/entry.ts';
import { StackMenuWithModals, StackTile } from '#ui/features/stacks/entry.ts';
import type { StackGridCardProps } from './stack-grid-card.tsx';
import * as styles from './stack-list-row.css.ts';
import { useItemCount } from './use-item-count.ts';

/** A stack as a row of a `WindowedList`, which opens it. */
function ListRow({ stack, useV2Apis = false }: StackGridCardProps) {
  const { t } = useTranslation();
  const name = getStackName(stack) || t('untitled_stack');
  const modifiedMs = stackModifiedMs(stack);
  const button = { useV2Apis, iconSize: 18 };
  return (
    <div className={styles.row}>
      <StackTile stack={stack} size={32} />
      <span className={styles.text}>
        <span className={styles.name} title={name}>
          {name}
        </span>
        <span className={styles.meta}>
          {t('num_items', { count: useItemCount(stack) })}
          {modifiedMs !== undefined &&
            ` · ${t('updated_ago', { timeAgo: formatTimeAgo(modifiedMs) })}`}
        </span>
      </span>
      <span className={styles.actions}>
        <StackPinButton {...button} stack={stack} />
        <ShareStackButton {...button} stack={stack} useIconButton tooltip={t('share')} />
        <StackMenuWithModals
          stack={stack}
          useV2Apis={useV2Apis}
          showColorPicker={false}
          buttonProps={{ iconSize: 18, variant: 'borderless', shape: 'standard' }}
        />
      </span>
      <span className={styles.access}>
        <StackAccessLine stack={stack} size="small" />
      </span>
    </div>
  );
}

export const StackListRow = memo(ListRow, deepEqual);
StackListRow.displayName = 'StackListRow';
