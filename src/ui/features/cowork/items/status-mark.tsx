/*
 * Draws the mark for the status of an item or a plan step. Ended states get an icon, and the
 * others an empty span that the stylesheet makes a ring. The label from markLabels gives the same
 * information to screen readers, and plan steps use it in their buttons too.
 */
import type { ItemStatus } from '#api/cowork-protocol/items.ts';
import type { PlanStep } from '#api/cowork-protocol/notifications.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Check, Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Declined } from './glyphs.ts';
import { mark } from './status-mark.css.ts';

export type MarkStatus = ItemStatus | PlanStep['status'];

export const markLabels: Readonly<Record<MarkStatus, PlainMessageKey>> = {
  pending: 'cowork_plan_step_pending',
  inProgress: 'cowork_plan_step_in_progress',
  completed: 'cowork_plan_step_completed',
  failed: 'cowork_status_failed',
  declined: 'cowork_denied',
};

/**
 * Left without a type annotation, so that keyof gives just these three names for the lookup in
 * StatusMark.
 */
const icons = { completed: Check, failed: Close, declined: Declined };

/** How far something is that an agent does. */
export function StatusMark({ status }: { status: MarkStatus }) {
  const { t } = useTranslation();
  // False for pending and inProgress, and then no icon is rendered.
  const icon = status in icons && icons[status as keyof typeof icons];
  return (
    <span className={mark} data-status={status} role="img" aria-label={t(markLabels[status])}>
      {icon && <UIIcon src={icon} width={14} height={14} strokeWidth={2} />}
    </span>
  );
}
