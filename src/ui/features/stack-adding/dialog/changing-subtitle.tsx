/*
 * Shows one translated reason at a time and moves to the next on a timer, with the words fading in
 * one after another. The index picks the text and is also the key of the outer span, so each
 * change mounts new word spans and their animation runs again.
 */
import { useEffect, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { usePrefersReducedMotion } from '#ui/design/theme/use-prefers-reduced-motion.ts';
import * as styles from './changing-subtitle.css.ts';

const reasons: readonly PlainMessageKey[] = [
  'add_items_to_stack_subtitle_organize',
  'add_items_to_stack_subtitle_chat',
  'add_items_to_stack_subtitle_summaries',
  'add_items_to_stack_subtitle_share',
];

/** Milliseconds. */
const shownForMs = 2000;

/** What a stack is good for, one reason after the other. */
export function ChangingSubtitle() {
  const { t } = useTranslation();
  const { hasReducedMotion } = usePrefersReducedMotion();
  const [index, setIndex] = useState(0);
  // With reduced motion no timer starts and the current reason stays. Otherwise the index wraps
  // around: after 3 comes (3 + 1) % 4 = 0.
  useEffect(() => {
    if (hasReducedMotion) return;
    const timer = setInterval(
      () => setIndex((before) => (before + 1) % reasons.length),
      shownForMs,
    );
    return () => clearInterval(timer);
  }, [hasReducedMotion]);
  const text = t(reasons[index] ?? 'add_items_to_stack_subtitle_organize');
  return (
    <p className={styles.subtitle}>
      <span key={index}>
        {text.split(' ').map((word, position) => (
          <span
            // biome-ignore lint/suspicious/noArrayIndexKey: the words of a text never change places
            key={`${position} ${word}`}
            className={styles.word}
            style={{ animationDelay: `${position * 40}ms` }}
          >
            {word}{' '}
          </span>
        ))}
      </span>
    </p>
  );
}
