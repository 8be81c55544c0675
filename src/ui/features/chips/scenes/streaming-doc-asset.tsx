/*
 * Writes a title, a heading and a body letter by letter, as if someone were typing a document. A
 * single count of written letters drives it: `useWrittenLength` raises the count by timers, and
 * the component cuts all three texts from it and places the cursor. With reduced motion the whole
 * text stands there from the start.
 */
import { AlignLeft, AlignRight, Bold, Italic, List, Underline } from 'lucide-react';
import { useEffect, useState } from 'react';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { usePrefersReducedMotion } from '#ui/design/theme/use-prefers-reduced-motion.ts';
import * as styles from './scenes.css.ts';

/**
 * Made once, so the icons stay the same components in every render.
 */
const tools = [
  [Bold, Italic, Underline],
  [AlignLeft, AlignRight, List],
].map((group) => group.map(createGlyph));

export interface StreamingDocAssetProps {
  title: string;
  heading: string;
  body: string;
  /** Writes the document again and again. */
  isLooping?: boolean;
}

/** A document that writes itself. */
export function StreamingDocAsset({
  title,
  heading,
  body,
  isLooping = false,
}: StreamingDocAssetProps) {
  // The extra 1 gives the cursor a step of its own at the start of the next part. With a title of
  // 5 letters and a heading of 7, the heading starts at 6 and the body at 14; at 5 the title is
  // complete and still has the cursor.
  const headingStart = title.length + 1;
  const bodyStart = headingStart + heading.length + 1;
  const length = useWrittenLength(bodyStart, bodyStart + body.length, isLooping);
  const part = length < headingStart ? 'title' : length < bodyStart ? 'heading' : 'body';
  // False once all is written, which React renders as nothing.
  const cursor = length < bodyStart + body.length && <span className={styles.cursor} />;
  return (
    <div className={styles.document} aria-hidden="true">
      <div className={styles.tools}>
        {tools.map((group, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they keep their places
          <span key={index} className={styles.toolGroup}>
            {group.map((icon) => (
              <UIIcon key={icon.displayName} src={icon} width={10} height={10} />
            ))}
          </span>
        ))}
      </div>
      <div className={styles.documentTitle}>
        {title.slice(0, length)}
        {part === 'title' && cursor}
      </div>
      <div className={styles.documentHeading}>
        {heading.slice(0, Math.max(0, length - headingStart))}
        {part === 'heading' && cursor}
      </div>
      <div>
        {body.slice(0, Math.max(0, length - bodyStart))}
        {part === 'body' && cursor}
      </div>
    </div>
  );
}

const writingStartMs = 800;
/** How long the whole text stands. */
const restMs = 2000;
/**
 * Holds for the heading too, since the body's pace begins at `bodyStart`.
 */
const titlePace = { letters: 1, ms: 25 };
const bodyPace = { letters: 3, ms: 18 };

/** How many letters are there, those of the body faster. All at once for who wants less motion. */
function useWrittenLength(bodyStart: number, end: number, isLooping: boolean): number {
  const { hasReducedMotion } = usePrefersReducedMotion();
  const [length, setLength] = useState(0);
  useEffect(() => {
    if (hasReducedMotion) return;
    // The end is reached: a loop goes back to 0 after the rest, otherwise no further timer is set
    // and the text stays.
    if (length >= end) {
      if (!isLooping) return;
      const timer = setTimeout(() => setLength(0), restMs);
      return () => clearTimeout(timer);
    }
    // One timer runs at a time, and the new length starts this effect again. The minimum stops the
    // steps of three at the end: with an end of 45, a length of 44 goes to 45 and not 47.
    const { letters, ms } = length < bodyStart ? titlePace : bodyPace;
    const timer = setTimeout(
      () => setLength(Math.min(end, length + letters)),
      length === 0 ? writingStartMs : ms,
    );
    // Clears the pending step when the texts change or the component goes, so no old timer sets a
    // length.
    return () => clearTimeout(timer);
  }, [hasReducedMotion, length, bodyStart, end, isLooping]);
  return hasReducedMotion ? end : length;
}
