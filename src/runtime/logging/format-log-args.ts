/*
 * Splits the arguments of a log call into one message and the objects after it. Values are first
 * used up by the placeholders of the text, then plain ones are appended to it until the first
 * object; the rest is made loggable and returned as extra. The steps share one list and take
 * values out of it, so none is told twice.
 */
import { loggable } from './loggable.ts';

/** The arguments of a log call as a text and the objects that follow it. */
export function formatLogArgs(args: readonly unknown[]): { message?: unknown; extra: unknown[] } {
  const [first, ...rest] = args;
  if (args.length === 0) return { extra: [] };
  if (isObject(first)) return { message: toJson(args), extra: [] };

  let message = first;
  if (typeof message === 'string') {
    const values = rest.splice(0, countPlaceholders(message));
    // Without values the text isn't touched, as it may not be meant as a format: "100%%" stays
    // "100%%".
    if (values.length > 0) message = fillPlaceholders(message, values);
  }
  const firstObject = rest.findIndex(isObject);
  const plain = rest.splice(0, firstObject < 0 ? rest.length : firstObject);
  if (plain.length > 0) message = [message, ...plain].map(String).join(' ');
  return { message, extra: rest.map(loggable) };
}

/**
 * "%%" is matched as a pair, so that the "%s" in "%%s" doesn't count as a placeholder. The pattern
 * is global and shared: match and replace start at the beginning each time, test or exec would
 * not.
 */
const placeholders = /%[scdjifoO%]/g;

function countPlaceholders(text: string): number {
  return text.match(placeholders)?.filter((placeholder) => placeholder !== '%%').length ?? 0;
}

/** Puts values into a text. Placeholders without a value stay as they are. */
function fillPlaceholders(text: string, values: unknown[]): string {
  return text.replace(placeholders, (placeholder) => {
    if (placeholder === '%%') return '%';
    if (values.length === 0) return placeholder;
    // Takes the values in order and empties the caller's list. Once it is empty, further
    // placeholders stay.
    const value = values.shift();
    switch (placeholder) {
      case '%c': // The style of a console that can draw.
        return '';
      case '%d':
      case '%f':
        return String(Number(value));
      case '%i':
        return String(Math.trunc(Number(value)));
      case '%s':
        // An error reads better as "TypeError: bad" than as JSON.
        return isObject(value) && !(value instanceof Error) ? toJson(value) : String(value);
      default:
        return toJson(value);
    }
  });
}

function isObject(value: unknown): boolean {
  return typeof value === 'object' && value !== null;
}

function toJson(value: unknown): string {
  // JSON.stringify throws on a bigint, so 10n is written as "10".
  const text: string | undefined = JSON.stringify(loggable(value), (_name, part: unknown) =>
    typeof part === 'bigint' ? String(part) : part,
  );
  // JSON has no text for some values, such as undefined.
  return text ?? String(value);
}
