/*
 * Shows a dialog with a switch for each group of routes and saves the ones that the user has
 * touched. `OpenModal` reads the restrictions of the session from all providers through a query,
 * and lays the user's choices in `switched` over them without changing what was read. Saving turns
 * just these choices into records, sends them in one call and then asks the owner to close. A
 * failed read still shows the switches, and a failed save leaves the dialog open with the choices
 * intact.
 */
import { useQuery } from '@tanstack/react-query';
import { useId, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { noteFailure } from '../page/report.ts';
import { type ApiGroup, apiGroups, isGranted, permissionsToSave } from './api-groups.ts';
import * as styles from './api-permissions.css.ts';

export interface ApiPermissionsModalProps {
  open: boolean;
  onRequestClose: () => void;
  sessionId: string;
}

/** What the agent of a session may ask of the cloud. */
export function ApiPermissionsModal({ open, ...others }: ApiPermissionsModalProps) {
  // Mounted only while open, so each opening starts with no choices and, as the query keeps no
  // unused data, with a new read.
  return open && <OpenModal {...others} />;
}

function OpenModal({ onRequestClose, sessionId }: Omit<ApiPermissionsModalProps, 'open'>) {
  const { t } = useTranslation();
  const isEmployee = isEmployeeAccount(useAccount(), 0);
  // The same list feeds the rows and the saving, so a group that isn't offered can't be saved
  // either.
  const groups = apiGroups.filter(({ isInternal }) => isEmployee || !isInternal);
  // Groups share providers, and each provider is asked once: the four groups that aren't internal
  // need a single request.
  const providers = [...new Set(groups.map(({ provider }) => provider))];
  const permissions = useQuery({
    queryKey: ['cowork-permissions', sessionId, providers],
    queryFn: () => readPermissions(sessionId, providers),
    // What the user switches stands on it.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    retry: false,
  });
  /** Nothing else is saved: what couldn't be read stays as it is. */
  const [switched, setSwitched] = useState<ReadonlyMap<string, boolean>>(new Map());
  // After a failure the save button works again, and the next attempt clears the message.
  const [progress, setProgress] = useState<'open' | 'saving' | 'failed'>('open');

  // Cancel stays usable during a save, so the dialog may be gone when the answer arrives. Without
  // this check the owner would be asked to close a second time, perhaps after opening it anew.
  const isOpen = useIsShown();

  async function save() {
    setProgress('saving');
    try {
      const changes = permissionsToSave(groups, switched);
      await getp('cowork-agent').updateRestrictedApisForProviders(sessionId, changes);
      if (isOpen.current) onRequestClose();
    } catch (error) {
      noteFailure('Failed to update restricted API permissions', error);
      setProgress('failed');
    }
  }

  // A row shows the user's own choice first, even when it is false, and otherwise what was read.
  // After a failed read the list is empty, so untouched rows appear as granted, but they aren't
  // sent.
  return (
    <Modal open isCentered width={600} withCloseButton={t('close')} onRequestClose={onRequestClose}>
      <Modal.Header>
        <Modal.Title size="small">{t('cowork_api_permissions_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        {permissions.isPending ? (
          <div className={styles.waiting} role="status">
            <Spinner size="small" aria-valuetext={t('cowork_api_permissions_loading')} />
          </div>
        ) : (
          <>
            {permissions.isError && (
              <p className={styles.failure} role="alert">
                {t('cowork_api_permissions_load_error')}
              </p>
            )}
            {groups.map((group) => (
              <GroupRow
                key={group.id}
                group={group}
                isOn={switched.get(group.id) ?? isGranted(group, permissions.data ?? [])}
                isDisabled={progress === 'saving'}
                onSwitch={(isOn) => setSwitched(new Map(switched).set(group.id, isOn))}
              />
            ))}
          </>
        )}
        {progress === 'failed' && (
          <p className={styles.failure} role="alert">
            {t('cowork_api_permissions_save_error')}
          </p>
        )}
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" onClick={onRequestClose}>
          {t('cancel')}
        </Button>
        <Button
          variant="primary"
          disabled={permissions.isPending || progress === 'saving'}
          isLoading={progress === 'saving'}
          onClick={() => void save()}
        >
          {t('cowork_api_permissions_save')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

interface GroupRowProps {
  group: ApiGroup;
  isOn: boolean;
  isDisabled: boolean;
  onSwitch: (isOn: boolean) => void;
}

function GroupRow({ group, isOn, isDisabled, onSwitch }: GroupRowProps) {
  const { t } = useTranslation();
  // Ties the switch to its label and description; unique for each row.
  const id = useId();
  return (
    <label className={styles.row} htmlFor={id}>
      <span className={styles.text}>
        <span className={styles.label}>{t(group.labelKey)}</span>
        <span id={`${id}-description`} className={styles.description}>
          {t(group.descriptionKey)}
        </span>
      </span>
      <Toggle
        id={id}
        checked={isOn}
        disabled={isDisabled}
        aria-label={t(group.labelKey)}
        aria-describedby={`${id}-description`}
        onChange={({ currentTarget }) => onSwitch(currentTarget.checked)}
      />
    </label>
  );
}

async function readPermissions(sessionId: string, providers: readonly string[]) {
  try {
    const agent = getp('cowork-agent');
    // All requests start before the first is awaited.
    const lists = providers.map((provider) => agent.getRestrictedApis(sessionId, provider));
    // One failing provider fails the whole read, so a partial list is never taken for the full
    // one.
    return (await Promise.all(lists)).flat();
  } catch (error) {
    noteFailure('Failed to load restricted API permissions', error);
    // Thrown on after it is noted, since the query needs the rejection to show its error.
    throw error;
  }
}
