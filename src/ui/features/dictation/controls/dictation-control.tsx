import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { type DictationOptions, useOmniboxDictation } from '../insertion/use-omnibox-dictation.ts';
import * as styles from './dictation.css.ts';
import { RecordingWaveform } from './recording-waveform.tsx';
import { VeskTalkMicButton } from './vesk-talk-mic-button.tsx';

export interface DictationControlProps extends DictationOptions {
  /** For a line that the text is in too. */
  isCompact?: boolean;
  /** Called with true when the user begins to speak, and with false when the text is there. */
  onActiveChange?: (isActive: boolean) => void;
}

/** The microphone of a field. While the user speaks it takes the row that it stands in. */
export function DictationControl({
  isCompact = false,
  onActiveChange,
  ...options
}: DictationControlProps) {
  const { t } = useTranslation();
  const { isActive, isEnabled: _, micVolume, ...voice } = useOmniboxDictation(options);
  useEffect(() => {
    if (!isActive || !onActiveChange) return;
    onActiveChange(true);
    return () => onActiveChange(false);
  }, [isActive, onActiveChange]);
  if (!isActive) return <VeskTalkMicButton {...voice} />;
  const { speechState } = voice;
  return (
    <div className={isCompact ? styles.compactRow : styles.row}>
      {!isCompact && <RecordingTime isRunning={speechState === 'recording'} />}
      <RecordingWaveform micVolume={micVolume} speechState={speechState} />
      {!isCompact && speechState === 'loading' && (
        <span className={styles.time} aria-hidden="true">
          {t('vesk_talk_transcribing')}
        </span>
      )}
      <VeskTalkMicButton {...voice} />
    </div>
  );
}

/** The time since it was first drawn. */
function RecordingTime({ isRunning }: { isRunning: boolean }) {
  const [startedAt] = useState(() => performance.now());
  const [seconds, setSeconds] = useState(0);
  useEffect(() => {
    if (!isRunning) return;
    const update = () => setSeconds(Math.floor((performance.now() - startedAt) / 1000));
    const timer = setInterval(update, 250);
    return () => clearInterval(timer);
  }, [isRunning, startedAt]);
  const minutes = Math.floor(seconds / 60);
  return (
    <span className={styles.time}>{`${minutes}:${String(seconds % 60).padStart(2, '0')}`}</span>
  );
}
