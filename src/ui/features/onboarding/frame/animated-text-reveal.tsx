import { useEffect, useEffectEvent } from 'react';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { useReducedMotion } from '#ui/page/settings/use-appearance.ts';
import * as styles from './animated-text-reveal.css.ts';

export interface AnimatedTextRevealProps {
  text: string;
  isAnimated?: boolean;
  /** Milliseconds until the last character stands, however long the text is. */
  maxTotalMs?: number;
  perCharDurationMs?: number;
  /** Called when the whole text can be seen. */
  onComplete?: (() => void) | undefined;
}

/** A text that appears character by character. */
export function AnimatedTextReveal({
  text,
  isAnimated = false,
  maxTotalMs = 900,
  perCharDurationMs = 220,
  onComplete,
}: AnimatedTextRevealProps) {
  const isPlain = useReducedMotion() || !isAnimated;
  const characters = Array.from(text);
  const complete = useEffectEvent(() => onComplete?.());
  const isThere = isPlain || characters.length === 0;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text is told of, too.
  useEffect(() => {
    if (isThere) complete();
  }, [isThere, text]);
  if (isPlain) return <span className={styles.plain}>{text}</span>;

  const gaps = Math.max(characters.length - 1, 1);
  const step = Math.max(0, Math.floor((maxTotalMs - perCharDurationMs) / gaps));
  return (
    <>
      <span className={visuallyHidden}>{text}</span>
      <span
        aria-hidden="true"
        style={inlineVars({ [styles.duration]: `${perCharDurationMs}ms` })}
        onAnimationEnd={({ target, currentTarget }) => {
          if (target === currentTarget.querySelector('[data-is-last]')) complete();
        }}
      >
        {inWords(characters).map(({ start, word }) => (
          <span key={start} className={styles.word}>
            {word.map((character, place) => (
              <span
                // biome-ignore lint/suspicious/noArrayIndexKey: characters have nothing else.
                key={start + place}
                className={styles.character}
                style={{ animationDelay: `${(start + place) * step}ms` }}
                data-is-last={start + place === characters.length - 1 || undefined}
              >
                {character === ' ' ? '\u00a0' : character}
              </span>
            ))}
          </span>
        ))}
      </span>
    </>
  );
}

/** Each with the space after it: between characters of their own lines would break anywhere. */
function inWords(characters: readonly string[]): { start: number; word: string[] }[] {
  const words: { start: number; word: string[] }[] = [];
  characters.forEach((character, index) => {
    const isNew = index === 0 || characters[index - 1] === ' ';
    if (isNew) words.push({ start: index, word: [character] });
    else words.at(-1)?.word.push(character);
  });
  return words;
}
