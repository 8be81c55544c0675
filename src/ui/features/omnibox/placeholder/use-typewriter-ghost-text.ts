import { useEffect, useState } from 'react';

export interface TypewriterOptions {
  texts: readonly string[];
  enabled: boolean;
  /** Milliseconds from one letter to the next. The times below are milliseconds, too. */
  charInterval?: number;
  visibleDuration?: number;
  fadeDuration?: number;
  idleDuration?: number;
}

type Phase = 'typing' | 'visible' | 'fading' | 'idle';

interface TypewriterState {
  /** All texts in one, so that an equal list doesn't begin anew. */
  key: string;
  index: number;
  /** How many letters are shown. */
  length: number;
  phase: Phase;
}

/** Writes texts one after the other, letter by letter. The last one stays. */
export function useTypewriterGhostText({
  texts,
  enabled,
  charInterval = 40,
  visibleDuration = 2000,
  fadeDuration = 500,
  idleDuration = 300,
}: TypewriterOptions) {
  const key = texts.join('\n');
  const [state, setState] = useState(() => startOf(key));
  if (state.key !== key) setState(startOf(key));
  const { index, length, phase } = state;
  const text = texts[index] ?? '';
  const count = texts.length;

  useEffect(() => {
    if (!enabled) return;
    const steps: Record<Phase, [delay: number, next: Partial<TypewriterState>]> = {
      typing:
        length < text.length ? [charInterval, { length: length + 1 }] : [0, { phase: 'visible' }],
      visible: [visibleDuration, { phase: 'fading' }],
      fading: [fadeDuration, { phase: 'idle', length: 0 }],
      idle: [idleDuration, { phase: 'typing', index: index + 1 }],
    };
    if (phase === 'visible' && index >= count - 1) return;
    const [delay, next] = steps[phase];
    const timer = setTimeout(() => setState((current) => ({ ...current, ...next })), delay);
    return () => clearTimeout(timer);
  }, [
    enabled,
    phase,
    length,
    text,
    index,
    count,
    charInterval,
    visibleDuration,
    fadeDuration,
    idleDuration,
  ]);

  return { displayText: text.slice(0, length), phase };
}

function startOf(key: string): TypewriterState {
  return { key, index: 0, length: 0, phase: 'typing' };
}
