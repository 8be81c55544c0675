/*
 * Plays a row of scenes in a dialog, moved on by a timer, and closes after the last one or when
 * the user skips. The timer, the button and the dialog's own request to close all go through
 * close, which tells the parent at once through onExitStart. onExitComplete follows when the
 * dialog has closed, so the parent has to keep this mounted until then.
 */
import { useCallback, useEffect, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TourAsset, type TourBeat } from '#ui/features/chips/entry.ts';
import * as styles from './nux-intro.css.ts';

interface Scene {
  /**
   * Picks the picture and also serves as key for it and for the dots, so no two scenes may share
   * one.
   */
  beat: TourBeat;
  titleKey: PlainMessageKey;
  textKey: PlainMessageKey;
}

/**
 * The type promises at least one scene, which lets scenes[0] stand in below without a check.
 */
const scenes: readonly [Scene, ...Scene[]] = [
  {
    beat: 'chat',
    titleKey: 'omnibox_smart_chips_tour_step1_title',
    textKey: 'omnibox_smart_chips_tour_step1_description',
  },
  {
    beat: 'write',
    titleKey: 'omnibox_smart_chips_tour_step2_title',
    textKey: 'omnibox_smart_chips_tour_step2_description',
  },
  {
    beat: 'organize',
    titleKey: 'omnibox_smart_chips_tour_step3_title',
    textKey: 'omnibox_smart_chips_tour_step3_description',
  },
];

/**
 * With three scenes the whole takes about 15 seconds.
 */
const sceneMs = 5000;

export interface NuxIntroModalProps {
  /** Told whether the user had enough of it before its end. */
  onExitStart: (isSkipped: boolean) => void;
  /** Called when nothing of the dialog is on screen any longer. */
  onExitComplete: () => void;
}

/** Plays its scenes one after the other, then closes by itself. */
export function NuxIntroModal({ onExitStart, onExitComplete }: NuxIntroModalProps) {
  const { t } = useTranslation();
  const [position, setPosition] = useState(0);
  const [isClosing, setIsClosing] = useState(false);
  const close = useCallback(
    (isSkipped: boolean) => {
      // Only the first call counts: a click on the button while the dialog closes can't report a
      // second exit, or one with another reason.
      if (isClosing) return;
      setIsClosing(true);
      onExitStart(isSkipped);
    },
    [isClosing, onExitStart],
  );
  const isLast = position === scenes.length - 1;
  useEffect(() => {
    // Each scene gets a timer of its own: positions 0 and 1 lead to the next, position 2 closes as
    // not skipped. The effect depends on close, and so on onExitStart: a parent that passes a new
    // function at each render would start the scene's time over.
    const timer = setTimeout(() => (isLast ? close(false) : setPosition(position + 1)), sceneMs);
    return () => clearTimeout(timer);
  }, [position, isLast, close]);
  // position stays between 0 and 2, so the fallback serves the type only.
  const { beat, titleKey, textKey } = scenes[position] ?? scenes[0];
  return (
    <Modal
      open={!isClosing}
      isCentered
      onRequestClose={() => close(true)}
      onAfterClose={onExitComplete}
      shouldCloseOnOverlayClick={false}
    >
      <Modal.Body className={styles.body}>
        <div className={styles.scene} aria-hidden="true">
          <TourAsset key={beat} beat={beat} />
        </div>
        <Modal.Title>{t(titleKey)}</Modal.Title>
        <p className={styles.text}>{t(textKey)}</p>
        <footer className={styles.footer}>
          <span className={styles.dots} aria-hidden="true">
            {scenes.map((scene) => (
              <span key={scene.beat} className={styles.dot} data-is-current={scene.beat === beat} />
            ))}
          </span>
          <Button variant="opacity" onClick={() => close(true)}>
            {t('nux_intro_modal_skip_button_label')}
          </Button>
        </footer>
      </Modal.Body>
    </Modal>
  );
}
