import * as styles from './developer.css.ts';

/** Texts with the colon that makes them names, words and numbers. */
const tokens =
  /("(?:\\.|[^"\\])*"(?:\s*:)?|\btrue\b|\bfalse\b|\bnull\b|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?)/;

/** A value as JSON, with its kinds in colours. */
export function JsonText({ value }: { value: unknown }) {
  const text = typeof value === 'string' ? value : (JSON.stringify(value, undefined, 2) ?? '');
  // Every second piece is a token. Drawn as elements, nothing of it can be taken for markup.
  const pieces = text.split(tokens);
  return (
    <pre className={styles.code}>
      {pieces.map((piece, index) =>
        index % 2 === 0 ? (
          piece
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: a piece is known by its place
          <span key={index} className={classOf(piece)} data-kind={kindOf(piece)}>
            {piece}
          </span>
        ),
      )}
    </pre>
  );
}

type Kind = 'key' | 'string' | 'boolean' | 'null' | 'number';

function kindOf(token: string): Kind {
  if (token.startsWith('"')) return token.endsWith(':') ? 'key' : 'string';
  if (token === 'null') return 'null';
  return token === 'true' || token === 'false' ? 'boolean' : 'number';
}

function classOf(token: string): string {
  const kind = kindOf(token);
  if (kind === 'key') return styles.jsonKey;
  return kind === 'string' ? styles.jsonText : styles.jsonOther;
}
