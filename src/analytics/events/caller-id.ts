const maxLength = 64;

/** The functions that led to the caller of the caller, such as "/onClick/handleEvent". */
export function _generateCallerID(): string {
  const { stack } = new Error();
  if (!stack) return 'unknown';
  const names = stack.split('\n').slice(3, 7).map(functionName);
  return names
    .map((name) => `/${name}`)
    .join('')
    .slice(0, maxLength);
}

/** Browsers write either "name@place" or "at name (place)". */
function functionName(line: string): string {
  const name = /^(.*)@/.exec(line)?.[1] ?? /at (.*) \(/.exec(line)?.[1];
  return name?.replace('<anonymous>', '?') || '?';
}

/** A tag by which failures with much the same message are counted together. */
export function getTagFromErrorMessage(message: string, maxTagLength = 25): string {
  if (!message) return 'unknown_error';
  return message
    .toLowerCase()
    .replaceAll(' ', '-')
    .replace(/[^a-z0-9-]/g, '')
    .replace(/-+/g, '-')
    .slice(0, maxTagLength)
    .replace(/-$/, '');
}
