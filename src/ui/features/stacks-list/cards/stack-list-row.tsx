/*
 * Shows a stack in one line, from the same props as the card. It has no press handler of its own,
 * since opening belongs to the list around it, and therefore leaves the filter's name unused. Its
 * ref tells the actions where they stand; from there they look for the surrounding row element and
 * wait for pointer or focus.
 */
import { deepEqual } from 'fast-equals';
import { memo, useRef } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { stackModifiedMs } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Text } from '#ui/design/text/text.tsx';
import { StackAccessLine } from '#ui/features/stack-sharing/entry.ts';
import { ArchivedBadge, StackTile, useItemCount } from '#ui/features/stacks/entry.ts';
import type { StackGridCardProps } from './stack-grid-card.tsx';
import { StackGridCardActions } from './stack-grid-card-actions.tsx';
import * as styles from './stack-list-row.css.ts';

/**
 * Kept outside the component, so that each render hands over the same object. Unlike on the card,
 * no picture lies behind the buttons.
 */
const look = { iconSize: 18 };

/** A stack as a row of a `WindowedList`, which opens it. */
function ListRow({ stack, useV2Apis = false, note }: StackGridCardProps) {
  const { t } = useTranslation();
  // An empty name gets the placeholder as well, which matters because a row without a title is
  // adapted with an empty string.
  const name = getStackName(stack) || t('untitled_stack');
  // Undefined leaves out the separator and the time together, so the line ends after the count.
  const modifiedMs = stackModifiedMs(stack);
  const rowRef = useRef<HTMLDivElement>(null);
  return (
    <div ref={rowRef} className={styles.row}>
      <StackTile stack={stack} size={32} />
      <span className={styles.text}>
        <span className={joinClasses(styles.name, redactRecordingClassName)} title={name}>
          {name}
        </span>
        <span className={styles.meta}>
          {t('num_items', { count: useItemCount(stack) })}
          {modifiedMs !== undefined &&
            ` · ${t('updated_ago', { timeAgo: formatTimeAgo(modifiedMs, { afterVerb: true }) })}`}
        </span>
      </span>
      <span className={styles.actions}>
        <StackGridCardActions stack={stack} useV2Apis={useV2Apis} ownerRef={rowRef} look={look} />
      </span>
      <ArchivedBadge stack={stack} />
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
  );
}

/**
 * Compares the props by value: a new stack object with equal contents doesn't draw the row again,
 * while a change deep inside it does.
 */
export const StackListRow = memo(ListRow, deepEqual);
StackListRow.displayName = 'StackListRow';
