import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { useOmniboxDictation } from '../insertion/use-omnibox-dictation.ts';
import * as styles from './dictation.css.ts';
import { DictationButtons } from './dictation-buttons.tsx';
import type { DictationControlProps } from './dictation-control.tsx';
import { RecordingWaveform } from './recording-waveform.tsx';

export interface RunningDictationProps extends DictationControlProps {
  /** Each start begins another dictation. */
  startCount: number;
  /** The dictation's controls stand where the microphone was. */
  isShown: boolean;
  onActiveChange: (isActive: boolean) => void;
}

/** What the user sees while they speak and until there is a text. */
export function RunningDictation({
  startCount,
  isShown,
  isCompact = false,
  onActiveChange,
  ...options
}: RunningDictationProps) {
  const { t } = useTranslation();
  const { isActive, speechState, micVolume, start, confirm, cancel } = useOmniboxDictation(
    options,
    isShown,
  );
  const begin = useEffectEvent(start);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the count stands for the clicks
  useEffect(() => begin(), [startCount]);
  const tell = useEffectEvent(onActiveChange);
  // Before the next picture: the microphone goes as the controls come.
  useLayoutEffect(() => {
    if (!isActive) return;
    tell(true);
    return () => tell(false);
  }, [isActive]);
  if (!isShown) return null;
  return (
    <div className={isCompact ? styles.compactRow : styles.row}>
      {!isCompact && <RecordingTime isRunning={speechState === 'recording'} />}
      <RecordingWaveform micVolume={micVolume} speechState={speechState} />
      {!isCompact && speechState === 'loading' && (
        <span className={styles.time} aria-hidden="true">
          {t('vesk_talk_transcribing')}
        </span>
      )}
      <DictationButtons speechState={speechState} onCancel={cancel} onConfirm={confirm} />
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
