/*
 * Draws one of three things from the state of the speech: the buttons that end a dictation, the
 * microphone that begins one, or nothing. It holds no state, so what a click leads to is seen only
 * when the caller passes new props.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import { Microphone } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { VoiceInput } from '../insertion/use-omnibox-dictation.ts';
import { DictationButtons } from './dictation-buttons.tsx';

/**
 * Takes the voice input as it is, less the fields that play no part in drawing buttons. The looks
 * are optional and fall back to a medium, round, transparent microphone.
 */
export interface VeskTalkMicButtonProps
  extends Omit<VoiceInput, 'isActive' | 'isEnabled' | 'micVolume'> {
  buttonSize?: IconButtonProps['size'];
  buttonShape?: IconButtonProps['shape'];
  micIdleVariant?: IconButtonProps['variant'];
}

/** The way into dictation, and while it lasts the ways out of it. */
export function VeskTalkMicButton({
  speechState,
  showMicButton,
  showOverlayButtons,
  onStartRecording,
  onStopRecording,
  onCancel,
  buttonSize = 'medium',
  buttonShape = 'circular',
  micIdleVariant = 'transparent',
}: VeskTalkMicButtonProps) {
  const { t } = useTranslation();
  // This comes first, so a running dictation shows its way out even where the microphone is
  // hidden. Both 'recording' and 'loading' count as running. When idle, or without the overlay,
  // showMicButton alone decides.
  if (speechState !== 'idle' && showOverlayButtons) {
    return (
      <DictationButtons
        speechState={speechState}
        onCancel={onCancel}
        onConfirm={onStopRecording}
        size={buttonSize}
        shape={buttonShape}
      />
    );
  }
  if (!showMicButton) return null;
  return (
    <Tooltip title={t('dictate')}>
      <IconButton
        variant={micIdleVariant}
        size={buttonSize}
        shape={buttonShape}
        aria-label={t('dictate')}
        onClick={onStartRecording}
      >
        <UIIcon src={Microphone} width={18} height={18} />
      </IconButton>
    </Tooltip>
  );
}
