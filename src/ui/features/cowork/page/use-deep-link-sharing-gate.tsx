/*
 * Holds a linked folder back until its sharing status is known and, where that calls for it, the
 * user has agreed. The caller gets a flag to wait for and a dialog to render; without the dialog
 * an open question could not be answered.
 */
import { useState } from 'react';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { useFolderSharingStatus } from '../folders/use-folder-sharing-status.ts';
import { folderNameOf } from './folder-name.ts';

/**
 * Others see at once what an agent changes in a shared folder. Whoever comes there by a link may not know: they
 * are asked first.
 */
export function useDeepLinkSharingGate(folder: string | undefined, onRefuse: () => void) {
  const { t } = useTranslation();
  // Keeps the folder and not a mere yes: consent given for "/a" doesn't count once the link names
  // "/b".
  const [accepted, setAccepted] = useState<string>();
  const { status } = useFolderSharingStatus(folder);
  // A status that couldn't be read is asked about like a shared one. Without a folder both sides
  // of the comparison are undefined, so no question opens.
  const isOpenQuestion = (status === 'shared' || status === 'error') && accepted !== folder;
  const texts =
    status === 'shared'
      ? ({
          title: 'cowork_shared_folder_modal_title',
          description: 'cowork_shared_folder_modal_description',
        } as const)
      : ({
          title: 'cowork_shared_folder_modal_unknown_title',
          description: 'cowork_shared_folder_modal_unknown_description',
        } as const);
  return {
    isPassed: status !== 'checking' && !isOpenQuestion,
    dialog: (
      <ConfirmationDialog
        isOpen={isOpenQuestion}
        title={
          <TranslatedText
            i18nKey={texts.title}
            components={{ strong: <strong /> }}
            values={{ folderName: folderNameOf(folder ?? '', t) }}
          />
        }
        description={t(texts.description)}
        primaryButtonText={t('cowork_shared_folder_modal_continue')}
        onPrimaryButtonClick={() => setAccepted(folder)}
        secondaryButtonText={t('cancel')}
        onSecondaryButtonClick={onRefuse}
      />
    ),
  };
}
