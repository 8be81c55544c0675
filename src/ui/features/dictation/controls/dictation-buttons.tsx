import { type MouseEvent, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Check, Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { SpeechState } from '../recording/audio-recorder.ts';
import * as styles from './dictation.css.ts';

/** As the microphone looks in their place. */
const look = { size: 'medium', shape: 'circular' } as const;

/** Whoever presses the microphone twice would cancel with the second press. */
const cancelDelayMs = 150;

export interface DictationButtonsProps {
  speechState: SpeechState;
  onCancel: () => void;
  onConfirm: () => void;
}

/** Cancel and confirm, while the user speaks and until there is a text. */
export function DictationButtons({ speechState, onCancel, onConfirm }: DictationButtonsProps) {
  const { t } = useTranslation();
  const [canCancel, setCanCancel] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setCanCancel(true), cancelDelayMs);
    return () => clearTimeout(timer);
  }, []);
  const confirmRef = useRef<HTMLElement>(null);
  useEffect(() => {
    // The microphone, which had it, is gone.
    if (document.activeElement === document.body) confirmRef.current?.focus();
  }, []);
  const cancelByKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape') return;
    event.stopPropagation();
    onCancel();
  });
  useEffect(() => {
    // Before anything else closes by the same key, such as the window around it.
    const listener = (event: KeyboardEvent) => cancelByKey(event);
    document.addEventListener('keydown', listener, { capture: true });
    return () => document.removeEventListener('keydown', listener, { capture: true });
  }, []);
  return (
    <>
      <Tooltip title={t('cancel')}>
        <IconButton
          {...look}
          variant="opacity"
          aria-label={t('cancel')}
          className={canCancel ? '' : styles.notYet}
          onClick={withoutField(onCancel)}
        >
          <UIIcon src={Close} width={18} height={18} />
        </IconButton>
      </Tooltip>
      {speechState === 'loading' ? (
        <IconButton {...look} variant="primary" aria-label={t('confirm')} disabled>
          <Spinner size="xsmall" monochromatic aria-valuetext={t('vesk_talk_transcribing')} />
        </IconButton>
      ) : (
        <Tooltip title={t('confirm')}>
          <IconButton
            {...look}
            ref={confirmRef}
            variant="primary"
            aria-label={t('confirm')}
            onClick={withoutField(onConfirm)}
          >
            <UIIcon src={Check} width={18} height={18} />
          </IconButton>
        </Tooltip>
      )}
    </>
  );
}

/** The field around the buttons hears nothing of the click. */
function withoutField(act: () => void) {
  return (event: MouseEvent) => {
    event.preventDefault();
    event.stopPropagation();
    act();
  };
}
