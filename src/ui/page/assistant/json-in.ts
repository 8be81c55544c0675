/**
 * Reads the JSON of an answer: assistants like to wrap what they were asked for, in a fence or between
 * sentences. Fails when there is none.
 */
export function readJsonIn(text: string): unknown {
  const fenced = /```(?:json)?\s*([\s\S]*?)```/.exec(text)?.[1];
  if (fenced !== undefined) return JSON.parse(fenced);
  try {
    return JSON.parse(text);
  } catch {
    return JSON.parse(outermost(text));
  }
}

/** From the first bracket to the last that closes its kind. */
function outermost(text: string): string {
  const start = text.search(/[[{]/);
  const end = text.lastIndexOf(text[start] === '{' ? '}' : ']');
  return start >= 0 && end > start ? text.slice(start, end + 1) : text;
}
