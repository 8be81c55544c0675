import { useReducedMotion } from '#ui/page/settings/use-appearance.ts';
import * as styles from './ghost-placeholder.css.ts';
import { usePageActive } from './use-page-active.ts';
import { useTypewriterGhostText } from './use-typewriter-ghost-text.ts';

export interface GhostPlaceholderProps {
  placeholders: readonly string[];
  /** They are written one after the other; else the first one just stands there. */
  isAnimated?: boolean;
}

/** What stands in the empty field. */
export function GhostPlaceholder({ placeholders, isAnimated = false }: GhostPlaceholderProps) {
  const hasReducedMotion = useReducedMotion();
  const isRunning = usePageActive() && isAnimated && !hasReducedMotion;
  const { displayText, phase } = useTypewriterGhostText({
    texts: placeholders,
    enabled: isRunning,
  });
  return (
    <span className={styles.ghost} data-fading={isRunning && phase === 'fading'}>
      {isRunning ? displayText : placeholders[0]}
    </span>
  );
}
