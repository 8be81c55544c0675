/** "isLauncher" becomes "is_launcher", and "URLPath" "u_r_l_path": each capital is a word. */
export function convertCamelToSnakeCase(text: string): string {
  return text.replace(/[A-Z]/g, (letter, index) => `${index ? '_' : ''}${letter.toLowerCase()}`);
}

/** For texts that people wrote: "Hello World!" becomes "hello_world", and "URLPath" "urlpath". */
export function snakeCase(text: string): string {
  return text
    .trim()
    .replace(/\W+/g, '_')
    .replace(/([a-z])([A-Z])/g, '$1_$2')
    .replace(/^_+|_+$/g, '')
    .toLowerCase();
}

/** The value whose name is the text in capitals, with underscores between the words. */
export function getEnumValueForString<Value>(
  text: string,
  enumeration: Readonly<Record<string, Value>>,
): Value | undefined {
  const name = snakeCase(text).toUpperCase();
  return Object.hasOwn(enumeration, name) ? enumeration[name] : undefined;
}
