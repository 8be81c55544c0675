import { useMemo } from 'react';
import { useReducedMotion } from '#ui/page/settings/use-appearance.ts';
import * as styles from './omnibox-ghost-placeholder.css.ts';
import { usePageActive } from './use-page-active.ts';
import { useTypewriterGhostText } from './use-typewriter-ghost-text.ts';

export interface GhostPlaceholderProps {
  placeholders: readonly string[];
  /** Comes after the placeholders, and at once where nothing moves. */
  restingText: string;
  /** The placeholders are written one after the other. */
  isAnimated: boolean;
}

/** What stands in the empty field. */
export function OmniboxGhostPlaceholder({
  placeholders,
  restingText,
  isAnimated,
}: GhostPlaceholderProps) {
  const hasReducedMotion = useReducedMotion();
  const isRunning = usePageActive() && isAnimated && !hasReducedMotion;
  const texts = useMemo(() => [...placeholders, restingText], [placeholders, restingText]);
  const { displayText, phase } = useTypewriterGhostText({ texts, enabled: isRunning });
  return (
    <span className={styles.ghost} data-fading={isRunning && phase === 'fading'}>
      {isRunning ? displayText : restingText}
    </span>
  );
}
