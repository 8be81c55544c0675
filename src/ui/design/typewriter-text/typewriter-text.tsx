import { joinClasses } from '../element/join-classes.ts';
import { visuallyHidden } from '../element/visually-hidden.css.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './typewriter-text.css.ts';

export interface TypewriterTextProps {
  text: string;
  mode?: 'word' | 'character';
  /** Milliseconds from one chunk to the next. */
  speed?: number;
  /** Milliseconds before the first. */
  delay?: number;
  /** Milliseconds that each chunk takes to appear. */
  duration?: number;
  /** Without it the text is there at once. */
  animate?: boolean;
  /** Called when the last chunk has appeared. */
  onComplete?: (() => void) | undefined;
  className?: string | undefined;
}

/** A text that appears word by word or letter by letter. */
export function TypewriterText({
  text,
  mode = 'word',
  speed = 50,
  delay = 0,
  duration = 400,
  animate = true,
  onComplete,
  className,
}: TypewriterTextProps) {
  if (!animate) return <span className={className}>{text}</span>;
  const variables = inlineVars({
    '--dragDelay': `${speed}ms`,
    '--delay': `${delay}ms`,
    '--duration': `${duration}ms`,
  });
  if (mode === 'word') {
    return (
      <span className={className} style={variables}>
        <Words words={text.split(' ')} onComplete={onComplete} />
      </span>
    );
  }
  return (
    <span
      data-typewriter-by-letter={true}
      className={joinClasses(styles.byLetter, className)}
      style={variables}
    >
      {/* Single letters would be spelt out. */}
      <span className={visuallyHidden}>{text}</span>
      <span aria-hidden="true">
        <Letters text={text} onComplete={onComplete} />
      </span>
    </span>
  );
}
TypewriterText.displayName = 'TypewriterText';

function Words({
  words,
  onComplete,
}: {
  words: readonly string[];
  onComplete: (() => void) | undefined;
}) {
  return words.map((word, index) => {
    const isLast = index === words.length - 1;
    return [
      <span
        // biome-ignore lint/suspicious/noArrayIndexKey: a word is known by its place alone
        key={`word ${index}`}
        className={styles.chunk}
        style={inlineVars({ '--i': index })}
        onAnimationEnd={isLast ? onComplete : undefined}
      >
        {word}
      </span>,
      // biome-ignore lint/suspicious/noArrayIndexKey: as above
      <span key={`blank ${index}`}>{isLast ? '' : ' '}</span>,
    ];
  });
}

function Letters({ text, onComplete }: { text: string; onComplete: (() => void) | undefined }) {
  const words = wordsOfClusters(text);
  const lastLetter = words.flatMap(({ letters }) => letters).at(-1)?.index;
  return words.map(({ blanksBefore, letters }, wordIndex) => [
    blanksBefore,
    letters.length > 0 && (
      <span
        // biome-ignore lint/suspicious/noArrayIndexKey: a word is known by its place alone
        key={wordIndex}
        data-word-index={wordIndex}
        className={styles.word}
        style={inlineVars({ '--wi': wordIndex })}
      >
        {letters.map(({ index, cluster }) => (
          <span
            key={index}
            data-letter-index={index}
            className={styles.chunk}
            style={inlineVars({ '--i': index })}
            onAnimationEnd={index === lastLetter ? onComplete : undefined}
          >
            {cluster}
          </span>
        ))}
      </span>
    ),
  ]);
}

interface Word {
  blanksBefore: string;
  letters: { index: number; cluster: string }[];
}

const segmenter = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** What a reader sees as one letter stays together. Blanks don't count as letters. */
function wordsOfClusters(text: string): Word[] {
  const words: Word[] = [{ blanksBefore: '', letters: [] }];
  let index = 0;
  for (const { segment: cluster } of segmenter.segment(text)) {
    let word = words.at(-1);
    if (!word || (cluster.trim() === '' && word.letters.length > 0)) {
      word = { blanksBefore: '', letters: [] };
      words.push(word);
    }
    if (cluster.trim() === '') word.blanksBefore += cluster;
    else word.letters.push({ index: index++, cluster });
  }
  return words;
}
