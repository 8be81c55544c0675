import { deepEqual } from 'fast-equals';
import { memo, useRef } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { stackModifiedMs } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Text } from '#ui/design/text/text.tsx';
import { StackAccessLine } from '#ui/features/stack-sharing/entry.ts';
import { ArchivedBadge, StackTile, useItemCount } from '#ui/features/stacks/entry.ts';
import { StackCover } from './stack-cover.tsx';
import * as styles from './stack-grid-card.css.ts';
import { StackGridCardActions } from './stack-grid-card-actions.tsx';
import { useOpenStack } from './use-open-stack.ts';

export interface StackGridCardProps {
  stack: Stack;
  useV2Apis?: boolean;
  /** Stands in place of the people who have the stack. */
  note?: string;
  /** The filter of the list around the card, as events call it. */
  filterName?: string;
}

const look = { iconSize: 18, isOnPicture: true } as const;

/** A stack as a card. A press anywhere on it opens the stack. */
function GridCard({ stack, useV2Apis = false, note, filterName }: StackGridCardProps) {
  const { t } = useTranslation();
  const open = useOpenStack('stacks', filterName);
  const name = getStackName(stack) || t('untitled_stack');
  const modifiedMs = stackModifiedMs(stack);
  const cardRef = useRef<HTMLElement>(null);
  return (
    <article ref={cardRef} className={styles.card} aria-label={name}>
      <StackCover stack={stack}>
        <StackTile stack={stack} size={40} isOnPicture />
      </StackCover>
      <div className={styles.content}>
        <StylelessButton data-opens className={styles.name} onClick={() => open(stack)}>
          <span className={joinClasses(styles.nameText, redactRecordingClassName)} title={name}>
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
          <ArchivedBadge stack={stack} />
        </span>
      </div>
      {/* After the name, so that the Tab key comes to them from there. */}
      <div className={styles.actions}>
        <StackGridCardActions stack={stack} useV2Apis={useV2Apis} ownerRef={cardRef} look={look} />
      </div>
    </article>
  );
}

/** Lists are made anew with each change of one stack; most cards stay as they are. */
export const StackGridCard = memo(GridCard, deepEqual);
StackGridCard.displayName = 'StackGridCard';
