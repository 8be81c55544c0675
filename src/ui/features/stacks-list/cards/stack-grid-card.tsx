import { deepEqual } from 'fast-equals';
import { memo } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { stackModifiedMs } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Text } from '#ui/design/text/text.tsx';
import {
  ShareStackButton,
  StackAccessLine,
  StackPinButton,
} from '#ui/features/stack-sharing/entry.ts';
import { StackMenuWithModals, StackTile } from '#ui/features/stacks/entry.ts';
import { StackCover } from './stack-cover.tsx';
import * as styles from './stack-grid-card.css.ts';
import { useItemCount } from './use-item-count.ts';
import { useOpenStack } from './use-open-stack.ts';

export interface StackGridCardProps {
  stack: Stack;
  useV2Apis?: boolean;
  /** In place of who has it. */
  note?: string;
}

/** A stack as a card. A press anywhere on it opens the stack. */
function GridCard({ stack, useV2Apis = false, note }: StackGridCardProps) {
  const { t } = useTranslation();
  const open = useOpenStack();
  const name = getStackName(stack) || t('untitled_stack');
  const modifiedMs = stackModifiedMs(stack);
  const look = { iconSize: 18, isOnPicture: true } as const;
  return (
    <article className={styles.card} aria-label={name}>
      <StackCover stack={stack}>
        <StackTile stack={stack} size={40} isOnPicture />
        <div className={styles.actions}>
          <StackPinButton {...look} stack={stack} useV2Apis={useV2Apis} />
          <ShareStackButton
            {...look}
            stack={stack}
            useV2Apis={useV2Apis}
            useIconButton
            tooltip={t('share')}
          />
          <StackMenuWithModals
            stack={stack}
            useV2Apis={useV2Apis}
            showColorPicker={false}
            buttonProps={{ ...look, variant: 'borderless', shape: 'standard' }}
          />
        </div>
      </StackCover>
      <div className={styles.content}>
        <StylelessButton data-opens className={styles.name} onClick={() => open(stack)}>
          <span className={styles.nameText} title={name}>
            {name}
          </span>
        </StylelessButton>
        <span className={styles.meta}>
          {t('num_items', { count: useItemCount(stack) })}
          {modifiedMs !== undefined && ` · ${formatTimeAgo(modifiedMs)}`}
        </span>
        <span className={styles.access}>
          {note ? (
            <Text size="small" color="subtle">
              {note}
            </Text>
          ) : (
            <StackAccessLine stack={stack} size="small" />
          )}
        </span>
      </div>
    </article>
  );
}

/** Lists are made anew with each change of one stack; most cards stay as they are. */
export const StackGridCard = memo(GridCard, deepEqual);
StackGridCard.displayName = 'StackGridCard';
