import { useAtomValue } from 'jotai';
import { lazy, Suspense, useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { StartChips, smartChipsTourStartedAtom } from '#ui/features/chips/entry.ts';
import { OmniboxDictation } from '#ui/features/dictation/entry.ts';
import {
  ModeButtons,
  type OmniboxAttachments,
  PageOmnibox,
  useOmniboxSurface,
} from '#ui/features/omnibox/entry.ts';
import { ChatControls } from '#ui/features/pickers/entry.ts';
import * as styles from './start-omnibox.css.ts';

const loadAttachments = () => import('./start-attachments.tsx');

/** The field above can be used before it is there. */
const StartAttachments = lazy(async () => ({
  default: (await loadAttachments()).StartAttachments,
}));

/** The omnibox with all that a question can begin with. */
export function StartOmnibox() {
  const { t } = useTranslation();
  const isTourRunning = useAtomValue(smartChipsTourStartedAtom);
  const [isDictating, setIsDictating] = useState(false);
  const [isTypeaheadOpen, setIsTypeaheadOpen] = useState(false);
  const [attachments, setAttachments] = useState<OmniboxAttachments>();
  useEffect(
    () => () => void loadAttachments().then(({ forgetAttachments }) => forgetAttachments()),
    [],
  );
  return (
    <>
      <PageOmnibox
        {...(isTourRunning && { placeholder: t('omnibox_placeholder_ask_or_search') })}
        attachments={attachments}
        isDictating={isDictating}
        onOpenChange={setIsTypeaheadOpen}
        controls={(omnibox) =>
          !isDictating &&
          (omnibox.surface.isChatForward ? (
            <>
              <Suspense fallback={<span className={styles.buttonToCome} />}>
                <StartAttachments omnibox={omnibox} onChange={setAttachments} />
              </Suspense>
              <ChatControls actionSurfaceComponent="omnibox" />
            </>
          ) : (
            <ModeButtons omnibox={omnibox} isTourActive={isTourRunning} />
          ))
        }
        microphone={(omnibox) =>
          (omnibox.surface.isChatForward || !isTourRunning) && (
            <OmniboxDictation omnibox={omnibox} onActiveChange={setIsDictating} />
          )
        }
      />
      <StartChips
        isTypeaheadOpen={isTypeaheadOpen}
        hasModeButtons={!useOmniboxSurface().isChatForward}
      />
    </>
  );
}
