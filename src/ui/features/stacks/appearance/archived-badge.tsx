import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isStackArchived } from '#stack-model/stack.ts';
import { StatusBadge, type StatusBadgeProps } from '#ui/design/badge/status-badge.tsx';

/** Tells that a stack is in the archive, wherever it shows beside others or by itself. */
export function ArchivedBadge({ stack, ...others }: StatusBadgeProps & { stack: Stack }) {
  const { t } = useTranslation();
  return isStackArchived(stack) && <StatusBadge {...others}>{t('archived_stack')}</StatusBadge>;
}
ArchivedBadge.displayName = 'ArchivedBadge';
