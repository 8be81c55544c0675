/** The signs of keys by name. */
const keySymbols: Readonly<Record<string, string>> = {
  shift: '\u21e7',
  return: '\u23ce',
  command: '\u2318',
  option: '\u2325',
  delete: '\u232b',
  tab: '\u2b72',
  escape: '\u238b',
  arrowDown: '\u2b63',
  arrowLeft: '\u2b60',
  arrowRight: '\u2b62',
  arrowUp: '\u2b61',
  control: '\u2303',
  // Only the system that has this key has a picture for it.
  apple: '\uf8ff',
  windows: '\u229e',
};

/** The sign of a named key; any other text stays as it is. */
export function keySymbol(name: string): string {
  return Object.hasOwn(keySymbols, name) ? (keySymbols[name] ?? name) : name;
}
