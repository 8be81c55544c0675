/*
 * Draws a search field whose text comes from `useTypewriterPrompts`, which types and deletes the
 * prompts in turn. It only shows what the hook returns and holds no state itself.
 */
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { ArrowUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './scenes.css.ts';
import { useTypewriterPrompts } from './typing.ts';

export interface TypingSearchAssetProps {
  placeholder: string;
  prompts: readonly string[];
  /**
   * When false, the placeholder stands still and there is no cursor.
   */
  active?: boolean;
}

/** A field in which somebody tries questions. */
export function TypingSearchAsset({ placeholder, prompts, active = true }: TypingSearchAssetProps) {
  // The pauses are left at the hook's defaults. A prompt of 20 letters takes 19 steps of 55 ms,
  // about one second, and then stands complete for 2000 ms before it is deleted.
  const { displayText, showCursor, isPromptText } = useTypewriterPrompts({
    placeholder,
    prompts,
    typeSpeedMs: 55,
    deleteSpeedMs: 35,
    active,
  });
  return (
    <div className={styles.card} aria-hidden="true">
      <div className={styles.input} data-active={isPromptText}>
        <UIIcon src={Search} width={12} height={12} />
        <span>
          {displayText}
          {showCursor && <span className={styles.cursor} />}
        </span>
      </div>
      <div className={styles.toolbar}>
        <span className={styles.send}>
          <UIIcon src={ArrowUp} width={10} height={10} />
        </span>
      </div>
    </div>
  );
}
