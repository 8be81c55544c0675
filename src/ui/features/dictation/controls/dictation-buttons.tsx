import { type MouseEvent, useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import { Check, Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { SpeechState } from '../recording/audio-recorder.ts';
import * as styles from './dictation.css.ts';

/** Whoever presses the microphone twice would cancel with the second press. */
const cancelDelayMs = 150;

export interface DictationButtonsProps extends Pick<IconButtonProps, 'size' | 'shape'> {
  speechState: SpeechState;
  onCancel: () => void;
  onConfirm: () => void;
}

/** Cancel and confirm, while the user speaks and until there is a text. */
export function DictationButtons({
  speechState,
  onCancel,
  onConfirm,
  size = 'medium',
  shape = 'circular',
}: DictationButtonsProps) {
  const { t } = useTranslation();
  const [canCancel, setCanCancel] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setCanCancel(true), cancelDelayMs);
    return () => clearTimeout(timer);
  }, []);
  const look = { size, shape };
  return (
    <>
      <Tooltip title={t('cancel')} ariaDescription="">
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
        <Tooltip title={t('confirm')} ariaDescription="">
          <IconButton
            {...look}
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
