import { useEffect, useState } from 'react';
import { usePrefersReducedMotion } from '#ui/design/theme/use-prefers-reduced-motion.ts';

/** What is shown for so many milliseconds. */
export interface TypingFrame {
  text: string;
  /** The text belongs to a prompt, not to the placeholder. */
  isPromptText: boolean;
  ms: number;
}

export interface TypewriterPromptsOptions {
  placeholder: string;
  prompts: readonly string[];
  initialDelayMs?: number;
  /** The time that each letter takes, in milliseconds. */
  typeSpeedMs?: number;
  deleteSpeedMs?: number;
  pauseBetweenMs?: number;
  active: boolean;
}

/** A field in which somebody tries one prompt after the other. It rests for who wants less motion. */
export function useTypewriterPrompts({
  placeholder,
  prompts,
  initialDelayMs = 1500,
  typeSpeedMs = 60,
  deleteSpeedMs = 40,
  pauseBetweenMs = 2000,
  active,
}: TypewriterPromptsOptions): { displayText: string; showCursor: boolean; isPromptText: boolean } {
  const { hasReducedMotion } = usePrefersReducedMotion();
  const isTyping = active && !hasReducedMotion;
  const [frame, setFrame] = useState<TypingFrame>();
  // A list given anew in every render must not begin from the start.
  const promptsKey = JSON.stringify(prompts);
  useEffect(() => {
    if (!isTyping) return;
    const frames = typePrompts(placeholder, JSON.parse(promptsKey), {
      initialDelayMs,
      typeSpeedMs,
      deleteSpeedMs,
      pauseBetweenMs,
    });
    let timer: ReturnType<typeof setTimeout>;
    const showNext = () => {
      const { value } = frames.next();
      if (!value) return;
      setFrame(value);
      timer = setTimeout(showNext, value.ms);
    };
    showNext();
    return () => {
      clearTimeout(timer);
      setFrame(undefined);
    };
  }, [
    isTyping,
    placeholder,
    promptsKey,
    initialDelayMs,
    typeSpeedMs,
    deleteSpeedMs,
    pauseBetweenMs,
  ]);
  return {
    displayText: frame?.text ?? placeholder,
    showCursor: isTyping,
    isPromptText: frame?.isPromptText ?? false,
  };
}

type Pace = Required<
  Pick<
    TypewriterPromptsOptions,
    'initialDelayMs' | 'typeSpeedMs' | 'deleteSpeedMs' | 'pauseBetweenMs'
  >
>;

/** Goes on for ever, unless there is nothing to type. */
export function* typePrompts(
  placeholder: string,
  prompts: readonly string[],
  pace: Pace,
): Generator<TypingFrame, undefined> {
  yield { text: placeholder, isPromptText: false, ms: pace.initialDelayMs };
  while (prompts.length > 0) {
    for (const prompt of prompts) {
      yield* retype(placeholder, prompt, true, pace);
      yield* retype(prompt, placeholder, false, pace);
    }
  }
}

function* retype(from: string, to: string, isPromptText: boolean, pace: Pace) {
  for (let length = from.length - 1; length >= 0; length -= 1) {
    const text = from.slice(0, length);
    yield { text, isPromptText: !isPromptText, ms: pace.deleteSpeedMs };
  }
  for (let length = 1; length <= to.length; length += 1) {
    const ms = length === to.length ? pace.pauseBetweenMs : pace.typeSpeedMs;
    yield { text: to.slice(0, length), isPromptText, ms };
  }
}
