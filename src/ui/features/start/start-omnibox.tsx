/*
 * Composes the omnibox of the start page with its attachments, pickers, dictation and chips. The
 * state that several of these share lives in StartOmnibox: the attachments reported from below,
 * whether dictation runs and whether the typeahead is open. The surface decides between two sets
 * of controls, one for chat and one with mode buttons. The attachments module is loaded on demand,
 * and dropped files and the cleanup on leaving go through the same loader.
 */
import { useQuery } from '@tanstack/react-query';
import { useAtomValue, useSetAtom } from 'jotai';
import { lazy, Suspense, useEffect, useMemo, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { chatPreferences } from '#ui/features/chat/entry.ts';
import {
  chatForwardTooltips,
  getConnectorlessPrompts,
  StartChips,
  useTriggerChatForwardTooltips,
} from '#ui/features/chips/entry.ts';
import { OmniboxDictation } from '#ui/features/dictation/entry.ts';
import { ImageSearchControls } from '#ui/features/image-search/entry.ts';
import {
  type OmniboxAttachments,
  PageOmnibox,
  ScopedModeButtonsRow,
  useOmniboxSurface,
} from '#ui/features/omnibox/entry.ts';
import { ChatControls } from '#ui/features/pickers/entry.ts';
import { smartChipsTourShownAtom } from '#ui/page/onboarding/tour-state.ts';
import * as styles from './start-omnibox.css.ts';
import * as pageStyles from './start-page.css.ts';
import { useTakenFiles } from './use-taken-files.ts';

/**
 * A module is evaluated once however often it is imported, so the lazy component, the dropped
 * files and the cleanup all reach the same one.
 */
const loadAttachments = () => import('./start-attachments.tsx');

/** The field above can be used before it is there. */
const StartAttachments = lazy(async () => ({
  default: (await loadAttachments()).StartAttachments,
}));

export interface StartOmniboxProps {
  /** Lets the bar appear step by step. */
  animateIn: boolean;
  /**
   * Called when the bar's animation has completed; the start page moves its entrance on from
   * there.
   */
  onEntered: () => void;
}

/** The omnibox with all that a question can begin with. */
export function StartOmnibox({ animateIn, onEntered }: StartOmniboxProps) {
  const isTourShown = useAtomValue(smartChipsTourShownAtom);
  const [isDictating, setIsDictating] = useState(false);
  const [isTypeaheadOpen, setIsTypeaheadOpen] = useState(false);
  // Kept here and not in StartAttachments, because dictation takes the controls away and unmounts
  // that component. The value it reported last stays available to the omnibox meanwhile. Undefined
  // until the first report.
  const [attachments, setAttachments] = useState<OmniboxAttachments>();
  // The work is in the cleanup: on leaving the page the attachments are dropped, so they don't
  // turn up with a later question.
  useEffect(
    () => () => void loadAttachments().then(({ forgetAttachments }) => forgetAttachments()),
    [],
  );
  useHintsAboutChanges(isTypeaheadOpen);
  const { t } = useTranslation();
  // Memoized so that the omnibox gets the same array until the translation function changes.
  // Undefined when there are no chat prompts.
  const personalizedPrompts = useMemo(
    () => getConnectorlessPrompts(t).chat?.map(({ label }) => ({ miniPrompt: label })),
    [t],
  );
  const { isChatForward } = useOmniboxSurface();
  const { data: chosenAgent } = useQuery(chatPreferences.selectedAgent);
  // Chosen in the controls below the text, or in a chat: it holds for what is asked here as well.
  const isWriterChosen = isChatForward && chosenAgent === 'write';
  // Files can arrive before the attachments module has loaded; they are handed over once it has.
  // The handlers are only spread onto the bar when isChatForward holds, as the other surface has
  // no place for attachments.
  const takenFiles = useTakenFiles((files) => {
    void loadAttachments().then(({ attachFiles }) => attachFiles(files));
  });
  // Dictation hides the controls on either surface. During the tour the chat controls stay but are
  // disabled, whereas without isChatForward the image search and the microphone disappear.
  return (
    <>
      <div
        ref={useSetAtom(chatForwardTooltips.anchorAtoms[0])}
        className={joinClasses(pageStyles.omnibox, styles.bar)}
        {...(isChatForward && takenFiles)}
      >
        <PageOmnibox
          isTourActive={isTourShown}
          {...(isWriterChosen && { placeholder: t('compose_prompt_vesk_placeholder') })}
          personalizedPrompts={personalizedPrompts}
          animateIn={animateIn}
          afterAnimationComplete={onEntered}
          attachments={attachments}
          isDictating={isDictating}
          onOpenChange={setIsTypeaheadOpen}
          controls={(omnibox) =>
            !isDictating &&
            (isChatForward ? (
              <>
                <Suspense fallback={<span className={styles.buttonToCome} />}>
                  <StartAttachments
                    omnibox={omnibox}
                    isDisabled={isTourShown}
                    onChange={setAttachments}
                  />
                </Suspense>
                <ChatControls
                  actionSurfaceComponent="omnibox"
                  disabled={isTourShown}
                  focusInput={() => omnibox.inputRef.current?.focus()}
                />
              </>
            ) : (
              <ScopedModeButtonsRow omnibox={omnibox} isTourActive={isTourShown} />
            ))
          }
          microphone={(omnibox) =>
            (isChatForward || !isTourShown) && (
              <>
                <ImageSearchControls omnibox={omnibox} />
                <OmniboxDictation omnibox={omnibox} onActiveChange={setIsDictating} />
              </>
            )
          }
        />
      </div>
      <div className={pageStyles.later}>
        <StartChips isTypeaheadOpen={isTypeaheadOpen} hasModeButtons={!isChatForward} />
      </div>
    </>
  );
}

/** For users who know the page from before; the first hint is about this omnibox. */
function useHintsAboutChanges(isTypeaheadOpen: boolean): void {
  const { triggerTooltips, canShowTooltips } = useTriggerChatForwardTooltips();
  // canShowTooltips may become true only after the first render, so the trigger waits for it.
  useEffect(() => {
    if (canShowTooltips) triggerTooltips();
  }, [canShowTooltips, triggerTooltips]);
  const setIsFirstTried = useSetAtom(chatForwardTooltips.isFirstTriedAtom);
  // Opening the typeahead counts as trying what the first hint is about, and closing it takes that
  // back.
  useEffect(() => setIsFirstTried(isTypeaheadOpen), [isTypeaheadOpen, setIsFirstTried]);
}
