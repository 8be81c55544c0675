import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { keepForCopying } from '#ui/features/stacks/entry.ts';
import { type LeftText, useKeepText } from '../editing/left-texts.ts';

export interface RenameStackItemModalProps {
  /** The same after a restart: a name that was begun is there again then. */
  fieldId: string;
  name: string;
  onClose: () => void;
  /** When the user doesn't want another name after all. */
  onDismiss: () => void;
  /** Isn't called with the name that the item has. */
  onRename: (name: string) => void | Promise<void>;
}

/** Most UTF-16 code units that the cloud takes. */
const longestName = 180;

/** Asks for the name of a stack's item. */
export function RenameStackItemModal({
  fieldId,
  name,
  onClose,
  onDismiss,
  onRename,
}: RenameStackItemModalProps) {
  const { t } = useTranslation();
  const [changed, setChanged] = useState<LeftText>();
  const typed = changed?.typed ?? name;
  const wanted = typed.trim();
  useKeepText(fieldId, changed, (left) => {
    // Somebody has renamed it since: theirs stays unless the user wants it otherwise.
    if (left.begunWith === name) setChanged(left);
    else keepForCopying(left.typed);
  });
  const dismiss = () => {
    onClose();
    onDismiss();
  };
  return (
    <Modal open isCentered width="small" withCloseButton={t('close')} onRequestClose={dismiss}>
      <form
        onSubmit={(event) => {
          event.preventDefault();
          if (!wanted) return;
          onClose();
          if (wanted !== name) void onRename(wanted);
        }}
      >
        <Modal.Header>
          <Modal.Title size="small">{t('rename_modal_title')}</Modal.Title>
        </Modal.Header>
        <Modal.Body>
          <TextInput.Container size="large">
            <TextInput.Input
              autoFocus
              aria-label={t('rename_title_placeholder')}
              placeholder={t('rename_title_placeholder')}
              maxLength={longestName}
              value={typed}
              onChange={({ currentTarget: { value } }) =>
                setChanged({ typed: value, begunWith: name })
              }
              onFocus={({ currentTarget }) => currentTarget.select()}
            />
          </TextInput.Container>
        </Modal.Body>
        <Modal.Footer>
          <Button variant="opacity" onClick={dismiss}>
            {t('cancel')}
          </Button>
          <Button variant="primary" type="submit" disabled={!wanted}>
            {t('save')}
          </Button>
        </Modal.Footer>
      </form>
    </Modal>
  );
}
