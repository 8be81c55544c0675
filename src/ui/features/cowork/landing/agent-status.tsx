/*
 * Maps each agent status to a label, a tone and a busy flag, and draws a badge from the first two.
 * The compact session list reads the flag from the same table to choose between badge and time.
 */
import type { CoworkAgentStatus } from '#chat-model/cowork/agent-status.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StatusBadge, type StatusBadgeProps } from '#ui/design/badge/status-badge.tsx';

interface StatusLook {
  labelKey: PlainMessageKey;
  tone: NonNullable<StatusBadgeProps['tone']>;
  /** Lists then show the status in place of the time. */
  isBusy: boolean;
}

/**
 * The Record type turns a status without an entry into a compile error, so lookups need no
 * fallback. `needsInput` counts as busy too, so a compact row shows its badge.
 */
export const agentStatusLooks: Readonly<Record<CoworkAgentStatus, StatusLook>> = {
  idle: { labelKey: 'cowork_status_idle', tone: 'success', isBusy: false },
  initializing: { labelKey: 'cowork_status_initializing', tone: 'warning', isBusy: true },
  thinking: { labelKey: 'cowork_status_thinking', tone: 'warning', isBusy: true },
  working: { labelKey: 'cowork_status_working', tone: 'attention', isBusy: true },
  needsInput: { labelKey: 'cowork_status_needs_input', tone: 'warning', isBusy: true },
  error: { labelKey: 'cowork_status_error', tone: 'alert', isBusy: false },
  offline: { labelKey: 'cowork_status_offline', tone: 'neutral', isBusy: false },
};

/** How an agent is, in a word. */
export function AgentStatusBadge({ status }: { status: CoworkAgentStatus }) {
  const { t } = useTranslation();
  const { labelKey, tone } = agentStatusLooks[status];
  return <StatusBadge tone={tone}>{t(labelKey)}</StatusBadge>;
}
