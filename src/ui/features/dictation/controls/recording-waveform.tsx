import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import type { SpeechState } from '../recording/audio-recorder.ts';
import { levelPeriodMs } from '../recording/level-meter.ts';
import * as styles from './dictation.css.ts';

export interface RecordingWaveformProps {
  /** How loud it is, from 0 to 100. */
  micVolume: number;
  speechState: SpeechState;
}

interface Level {
  /** Counts up, so that a bar moves instead of being drawn anew. */
  id: number;
  volume: number;
}

/** Fifteen seconds of them. */
const levelCount = 300;
const silence: readonly Level[] = Array.from({ length: levelCount }, (_, id) => ({
  id,
  volume: 0,
}));

/** How loud it was, the newest sound at the end. It stands still while the text is awaited. */
export function RecordingWaveform({ micVolume, speechState }: RecordingWaveformProps) {
  const { t } = useTranslation();
  const [levels, setLevels] = useState(silence);
  const latestVolume = useRef(micVolume);
  useLayoutEffect(() => {
    latestVolume.current = micVolume;
  });
  useEffect(() => {
    if (speechState === 'idle') setLevels(silence);
    if (speechState !== 'recording') return;
    const timer = setInterval(() => {
      const volume = latestVolume.current;
      setLevels((shown) => [...shown.slice(1), { id: (shown.at(-1)?.id ?? 0) + 1, volume }]);
    }, levelPeriodMs);
    return () => clearInterval(timer);
  }, [speechState]);
  const labels = {
    idle: t('vesk_talk_not_recording'),
    recording: t('vesk_talk_recording'),
    loading: t('vesk_talk_transcribing'),
  };
  return (
    <span
      role="status"
      aria-label={labels[speechState]}
      className={styles.waveform}
      data-state={speechState}
    >
      {levels.map(({ id, volume }) => (
        <span
          key={id}
          className={styles.bar}
          data-has-sound={volume > 5}
          style={inlineVars({
            [styles.barHeight]: `${Math.max(15, Math.min(100, 2.5 * volume))}%`,
          })}
        />
      ))}
    </span>
  );
}
