import * as styles from './developer.css.ts';

/** A value as JSON, with its kinds in colours. */
export function JsonText({ value }: { value: unknown }) {
  const text = typeof value === 'string' ? value : (JSON.stringify(value, undefined, 2) ?? '');
  return (
    <pre className={styles.code}>
      {highlightJson(text).map(({ text, kind }, index) =>
        kind === undefined ? (
          text
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: a piece is known by its place
          <span key={index} className={classes[kind]} data-kind={kind}>
            {text}
          </span>
        ),
      )}
    </pre>
  );
}

type Kind = 'key' | 'string' | 'uuid' | 'boolean' | 'null' | 'number';

const classes: Readonly<Record<Kind, string>> = {
  key: styles.jsonKey,
  string: styles.jsonText,
  uuid: styles.jsonOther,
  boolean: styles.jsonOther,
  null: styles.jsonOther,
  number: styles.jsonOther,
};

/** Texts with the colon that makes them names, words and numbers. */
const tokens =
  /("(?:\\.|[^"\\])*"(?:\s*:)?|\btrue\b|\bfalse\b|\bnull\b|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?)/;

const uuid = /^"\w+(?:-\w+){4}"$/;

/** The pieces of a JSON text. Drawn as elements, nothing of them can be taken for markup. */
function highlightJson(json: string): { text: string; kind?: Kind }[] {
  // Every second piece is a token.
  return json
    .split(tokens)
    .map((text, index) => (index % 2 === 0 ? { text } : { text, kind: kindOf(text) }));
}

function kindOf(token: string): Kind {
  if (token.endsWith(':')) return 'key';
  if (uuid.test(token)) return 'uuid';
  // Values often arrive as texts.
  if (/true|false/.test(token)) return 'boolean';
  if (token.startsWith('"')) return 'string';
  return token === 'null' ? 'null' : 'number';
}
