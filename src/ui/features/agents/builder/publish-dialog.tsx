/*
 * Asks for an agent's name, description and audience and then publishes a version of it.
 * `PublishDialog` holds the drafts, and `usePublishing` carries out the requests in a fixed order:
 * look for a version published meanwhile, save changed texts, publish, then share. If an
 * unexpected newer version turns up, the attempt ends before anything is written and a banner
 * tells of it; the next attempt may go on. The requests are separate, so a failure halfway leaves
 * the earlier ones in effect.
 */
import { useState } from 'react';
import { t } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type {
  AgenticApp,
  AgenticAppVersion,
  AgentSharing,
} from '#services/agentic-apps/contract.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { Banner, BannerMessage } from '#ui/design/banner/banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { FormRow } from '#ui/design/form/form-row.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { RadioGroup } from '#ui/design/radio/radio-group.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { useInvalidateAgenticApps, usePublishAgenticAppVersion } from '../model/agent-changes.ts';
import { useAgentSharing } from '../sharing/use-agent-sharing.ts';

const log = tagged('agent-builder');

export interface PublishDialogProps {
  app: AgenticApp;
  version: AgenticAppVersion;
  /** The published version whose place it takes, when the user has chosen an older one. */
  replacedId: string | undefined;
  /**
   * Called when the user cancels and also after a successful publish, so it doesn't tell the two
   * apart.
   */
  onClose: () => void;
}

/** Makes a version the one that runs, for whom the user says. For `showModal`. */
export function PublishDialog({ app, version, replacedId, onClose }: PublishDialogProps) {
  const { t } = useTranslation();
  // The drafts take the agent's values when the dialog mounts; a later change of `app` doesn't
  // overwrite what the user is typing.
  const [title, setTitle] = useState(app.title);
  const [summary, setSummary] = useState(app.summary);
  const [access, setAccess] = useState(app.sharing.accessLevel);
  const { publish, isPublishing, hasFailed, newer } = usePublishing(
    { app, version, replacedId },
    onClose,
  );
  // The first of them is the owner. Whoever was invited keeps the agent when a version is published.
  const isShared = useAgentSharing(app).members.length > 1;
  // A name of spaces counts as empty. `isPublishing` matters for the Enter key, which calls
  // `submit` without going through the button.
  const canPublish = title.trim() !== '' && !isPublishing;
  const submit = () => {
    if (canPublish) void publish({ title: title.trim(), summary: summary.trim() }, access);
  };
  return (
    <Modal
      open
      isCentered
      width="small"
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
    >
      <Modal.Header>
        <Modal.Title size="small">
          {t('apps_v3_publish_dialog_title')} ·{' '}
          {t('apps_v3_version_label', { number: version.versionNumber })}
        </Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <FormRow>
          <FormLabel htmlFor="agent-name" subtext={t('required')}>
            {t('apps_v3_publish_name_label')}
          </FormLabel>
          <TextInput.Container>
            <TextInput.Input
              id="agent-name"
              required
              autoFocus
              value={title}
              onChange={({ currentTarget }) => setTitle(currentTarget.value)}
              onKeyDown={({ key, repeat, nativeEvent }) => {
                // An Enter that is still held has only opened the dialog.
                if (key === 'Enter' && !repeat && !nativeEvent.isComposing) submit();
              }}
            />
          </TextInput.Container>
        </FormRow>
        <FormRow>
          <FormLabel htmlFor="agent-description">
            {t('apps_v3_publish_description_label')}
          </FormLabel>
          <TextArea
            id="agent-description"
            rows={2}
            maxRows={6}
            placeholder={t('apps_v3_publish_description_placeholder')}
            value={summary}
            onChange={({ currentTarget }) => setSummary(currentTarget.value)}
          />
        </FormRow>
        <RadioGroup<AgentSharing['accessLevel']>
          withLegend={t('apps_v3_publish_permissions_label')}
          value={access}
          onChange={setAccess}
          options={[
            {
              value: 'invited',
              label: t(
                isShared ? 'agent_share_access_invited' : 'apps_v3_publish_permissions_only_me',
              ),
            },
            { value: 'team', label: t('apps_v3_publish_permissions_anyone') },
          ]}
        />
        {access === 'team' && app.attachments.length > 0 && (
          <Banner type="warning">
            <BannerMessage>{t('apps_v3_publish_warning')}</BannerMessage>
          </Banner>
        )}
        {newer && (
          <Banner type="warning">
            <BannerMessage>
              {t('apps_v3_publish_newer_warning', { number: newer.versionNumber })}
            </BannerMessage>
          </Banner>
        )}
        {hasFailed && (
          <Banner type="alert">
            <BannerMessage>{t('apps_v3_publish_error')}</BannerMessage>
          </Banner>
        )}
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" onClick={onClose}>
          {t('apps_v3_publish_back')}
        </Button>
        <Button
          variant="primary"
          disabled={!title.trim()}
          isLoading={isPublishing}
          onClick={submit}
        >
          {t('apps_v3_publish')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

/**
 * The form's state stays outside; `publish` gets the texts already trimmed and compares them with
 * `app` to find what the user has changed.
 */
function usePublishing(
  { app, version: { versionId, versionNumber }, replacedId }: Omit<PublishDialogProps, 'onClose'>,
  onDone: () => void,
) {
  // Goes from `open` to `publishing`, then back to `open` when a newer version was found, or to
  // `failed`, from where the user can try again. After a success it stays at `publishing`, so
  // nothing can be submitted twice while the dialog closes.
  const [state, setState] = useState<'open' | 'publishing' | 'failed'>('open');
  /** What a colleague has published meanwhile. The user has been told, and decides. */
  const [newer, setNewer] = useState<AgenticAppVersion>();
  const { publishAgenticAppVersion } = usePublishAgenticAppVersion();
  const invalidate = useInvalidateAgenticApps();
  const isShown = useIsShown();
  return {
    isPublishing: state === 'publishing',
    hasFailed: state === 'failed',
    newer,
    async publish(
      looks: { title: string; summary: string },
      accessLevel: AgentSharing['accessLevel'],
    ) {
      const { appId } = app;
      setState('publishing');
      try {
        // When this version is already the published one, the lookup and the publishing are both
        // skipped, and just the texts and the access level can change.
        const isPublished = versionId === app.publishedVersionId;
        const published = isPublished ? undefined : await findPublished(appId);
        // Known are the version that the user chose to replace and the one that the last warning
        // named. After a warning about version 3, version 3 passes, but a version 4 published
        // since then stops the attempt again.
        const isKnown = [replacedId, newer?.versionId].includes(published?.versionId);
        // Publishing version 2 while version 3 runs stops here unless 3 is known. Publishing
        // version 4 over 3 goes on without a warning.
        if (published && published.versionNumber > versionNumber && !isKnown) {
          setNewer(published);
          // Makes the button usable again for the second attempt. The `finally` below still runs
          // after this return.
          setState('open');
          return;
        }
        // What the user left alone may have been changed by somebody else meanwhile.
        const changes = {
          ...(looks.title !== app.title && { title: looks.title }),
          ...(looks.summary !== app.summary && { summary: looks.summary }),
        };
        // Renaming `Risk radar` to `Risks` sends `{ title: 'Risks' }` alone. A cleared summary is
        // sent as an empty string, since the texts are compared and not tested for being empty.
        if (Object.keys(changes).length > 0) {
          await getp('agentic-apps').updateApp(appId, changes);
        }
        // So may the version: publishing the same once more would take theirs back.
        if (!isPublished) await publishAgenticAppVersion(versionId);
        // Only what runs can be shared.
        if (accessLevel !== app.sharing.accessLevel) {
          await getp('agentic-apps').shareApp(appId, { accessLevel });
        }
        // Reached after the requests have succeeded; an error in one of them skips this and leaves
        // the dialog open with its banner.
        onDone();
        // The page says so, too, but while the dialog silences it.
        announce(t('apps_v3_published_version_indicator'));
      } catch (error) {
        log.errorLocal('An agent could not be published', error);
        setState('failed');
        // The dialog can be closed while requests are still out, and then its banner has no place
        // to appear. The ref is read now because its value at the click would be out of date.
        if (!isShown.current) showSnackbar({ title: t('apps_v3_publish_error') });
      } finally {
        // Also needed after a failure or a warning: some requests may have taken effect, or the
        // lookup has shown that the page's data is old.
        invalidate([appId]);
      }
    },
  };
}

/**
 * Asks the service and not the `app` prop, which may be older than a colleague's change. Gives
 * undefined for an agent that has no published version.
 */
async function findPublished(appId: string): Promise<AgenticAppVersion | undefined> {
  const agents = getp('agentic-apps');
  const { publishedVersionId } = await agents.getApp(appId);
  return publishedVersionId ? agents.getAppVersion(publishedVersionId) : undefined;
}
