/*
 * Shows one agent in a modal: a band in its colour with its icon, then its title, creator, age,
 * summary and schedules. It changes nothing about the agent itself: closing, editing, sharing and
 * opening a schedule view are handed to callbacks, and the caller decides what comes next. The
 * user's permission decides whether there is a footer, and the published version whether sharing
 * is enabled.
 */
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgenticApp } from '#services/agentic-apps/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { Modal, type ModalProps } from '#ui/design/modal/modal.tsx';
import { stackColors } from '#ui/design/stack-sign/stack-colors.ts';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { PersonAvatar } from '#ui/features/results/entry.ts';
import { AgentSchedulesSection, type ScheduleView } from '#ui/features/schedules/entry.ts';
import { defaultAgentIcon } from '../looks/default-agent-icon.ts';
import * as styles from './agent-details.css.ts';

/**
 * From the modal's own props only overlayStyles is let through, so that a caller who swaps one
 * dialog for another can keep the overlay from animating again.
 */
export interface AppRunConfigModalProps extends Pick<ModalProps, 'overlayStyles'> {
  app: AgenticApp;
  onClose: () => void;
  onEditAgent: () => void;
  onShare: () => void;
  /**
   * Receives the view that was picked in the schedules section, so that the next dialog can open
   * on it.
   */
  onOpenScheduleView: (view: ScheduleView) => void;
}

/** Whose an agent is, what it does and when. */
export function AppRunConfigModal({
  app,
  onClose,
  onEditAgent,
  onShare,
  onOpenScheduleView,
  overlayStyles,
}: AppRunConfigModalProps) {
  const { t } = useTranslation();
  const { mode } = useTheme();
  const { createdBy, title, summary, icon, colorIndex, createdAtMs, publishedVersionId } = app;
  const createdAgo = formatTimeAgo(createdAtMs);
  // The avatar depends on createdBy and the wording on the name: a creator whose name is empty has
  // the avatar beside a text that tells only the age.
  const creatorName = createdBy?.displayName;
  // Everything but 'use' brings the footer, also a permission that is undefined. Within it,
  // editing is open for an agent that was never published, while sharing waits for a published
  // version.
  const canChange = app.ownPermission !== 'use';
  return (
    <Modal
      open
      isCentered
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
      {...(overlayStyles && { overlayStyles })}
    >
      <div
        className={styles.band}
        style={{ background: stackColors(colorIndex)[mode].band }}
        aria-hidden
      >
        {icon || defaultAgentIcon}
      </div>
      <Modal.Header>
        <Modal.Title size="small">{title}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <p className={styles.creator}>
          {createdBy && <PersonAvatar size="small" person={createdBy} />}
          {creatorName
            ? t('apps_v3_config_created_by', { creatorName, createdAgo })
            : t('apps_v3_config_created', { createdAgo })}
        </p>
        {summary && (
          <>
            <FormLabel tagName="h3">{t('apps_v3_config_description_label')}</FormLabel>
            <p className={styles.summary}>{summary}</p>
          </>
        )}
        <AgentSchedulesSection
          appId={app.appId}
          hasPublishedVersion={Boolean(publishedVersionId)}
          onOpenScheduleView={onOpenScheduleView}
        />
      </Modal.Body>
      {canChange && (
        <Modal.Footer>
          <Button variant="opacity" onClick={onEditAgent}>
            {t('apps_v3_config_edit_agent')}
          </Button>
          <Button variant="primary" disabled={!publishedVersionId} onClick={onShare}>
            {t('apps_v3_config_share')}
          </Button>
        </Modal.Footer>
      )}
    </Modal>
  );
}
AppRunConfigModal.displayName = 'AppRunConfigModal';
