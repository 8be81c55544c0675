import { useAtomValue, useSetAtom } from 'jotai';
import { lazy, Suspense, useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  chatForwardTooltips,
  StartChips,
  smartChipsTourStartedAtom,
  useChatForwardTooltipTrigger,
} from '#ui/features/chips/entry.ts';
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
  useHintsAboutChanges(isTypeaheadOpen);
  return (
    <>
      <div ref={useSetAtom(chatForwardTooltips.anchorAtoms[0])}>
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
      </div>
      <StartChips
        isTypeaheadOpen={isTypeaheadOpen}
        hasModeButtons={!useOmniboxSurface().isChatForward}
      />
    </>
  );
}

/** For users who know the page from before; the first hint is about this omnibox. */
function useHintsAboutChanges(isTypeaheadOpen: boolean): void {
  const { triggerTooltips, canShowTooltips } = useChatForwardTooltipTrigger();
  useEffect(() => {
    if (canShowTooltips) triggerTooltips();
  }, [canShowTooltips, triggerTooltips]);
  const setIsFirstTried = useSetAtom(chatForwardTooltips.isFirstTriedAtom);
  useEffect(() => setIsFirstTried(isTypeaheadOpen), [isTypeaheadOpen, setIsFirstTried]);
}
