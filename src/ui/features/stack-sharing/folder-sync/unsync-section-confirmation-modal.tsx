/*
 * Asks before a synced section is changed by hand, and makes the waiting change once the sync has
 * ended. What it shows follows unsyncSectionModalStateAtom, which the guard fills with the
 * section, the kind of change and the change itself as pendingAction. Agreeing runs handleUnsync,
 * whose success updates the section locally, closes the dialog and then runs pendingAction.
 * Cancelling resets the atom, and the change is dropped.
 */
import { useAtom } from 'jotai';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import {
  unsyncSectionModalStateAtom,
  useLegacySectionMutations,
} from '#ui/features/stacks/entry.ts';
import { useUnsyncSection } from './unsync-section.ts';
import type { UnsyncActionType } from './use-synced-section-guard.ts';

type Texts = readonly [title: PlainMessageKey, body: PlainMessageKey, button: PlainMessageKey];

/**
 * 'edit' has no entry and gets otherTexts. A new kind of action needs either an entry here and a
 * place in the condition that picks the texts, or to be excluded like 'edit'.
 */
const textsByAction: Readonly<Record<Exclude<UnsyncActionType, 'edit'>, Texts>> = {
  add: [
    'folder_sync_unsync_confirm_add_title',
    'folder_sync_unsync_confirm_add_body_prefix',
    'folder_sync_unsync_confirm_add_button',
  ],
  remove: [
    'folder_sync_unsync_confirm_remove_title',
    'folder_sync_unsync_confirm_remove_body_prefix',
    'folder_sync_unsync_confirm_remove_button',
  ],
};
const otherTexts: Texts = [
  'folder_sync_unsync_confirm_title',
  'folder_sync_unsync_confirm_body_prefix',
  'folder_sync_unsync_confirm_button',
];

/**
 * Writing this state also clears pendingAction, so a cancelled change cannot run at a later
 * opening.
 */
const closed = {
  actionType: 'edit',
  isOpen: false,
  pendingAction: undefined,
  sectionId: '',
  sharingId: '',
};

/**
 * Asks whether a section should no longer follow its folder, and goes on with what the user wanted.
 * Once a page; `useSyncedSectionGuard` opens it.
 */
export function UnsyncSectionConfirmationModal() {
  const { t } = useTranslation();
  const [state, setState] = useAtom(unsyncSectionModalStateAtom);
  const { optimisticallyUnsyncSection } = useLegacySectionMutations();
  const { sectionId, sharingId, pendingAction, actionType, isOpen } = state;
  const { handleUnsync, isUnsyncing } = useUnsyncSection({
    sectionId,
    sharingId,
    caller: 'unsyncSectionConfirmation',
    onSuccess() {
      optimisticallyUnsyncSection(sectionId);
      setState(closed);
      // This is the action captured when the component rendered, so resetting the atom just before
      // does not lose it.
      pendingAction?.();
    },
  });
  const close = () => {
    // Closing is ignored while the request runs. After a failure the dialog is still open, and the
    // user can try again or cancel.
    if (!isUnsyncing) setState(closed);
  };
  const [titleKey, bodyKey, buttonKey] =
    actionType === 'add' || actionType === 'remove' ? textsByAction[actionType] : otherTexts;
  return (
    <Modal
      open={isOpen}
      isCentered
      width="small"
      withCloseButton={t('close')}
      onRequestClose={close}
    >
      <Modal.Header>
        <Modal.Title size="small">{t(titleKey)}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <Text color="subtle">
          {t(bodyKey)}
          <strong>{t('folder_sync_unsync_confirm_body_bold')}</strong>
        </Text>
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" autoFocus disabled={isUnsyncing} onClick={close}>
          {t('cancel')}
        </Button>
        <Button
          variant="primary"
          tone="destructive"
          isLoading={isUnsyncing}
          onClick={() => void handleUnsync()}
        >
          {t(buttonKey)}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
