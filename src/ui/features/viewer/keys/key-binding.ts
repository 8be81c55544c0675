/** A shortcut. */
export interface KeyBinding {
  /** As key events name it: "z", "Escape". */
  key: string;
  shift?: boolean;
  /** Together with the Command key on a Mac, and with Control elsewhere. */
  osModifierKey?: boolean;
  /** Answers whether it has handled the key: the page then leaves it alone. */
  callback: (event: KeyboardEvent) => boolean | undefined;
}

/** The binding that a key press is for. Of several the newest counts. */
export function findBinding(
  bindings: readonly KeyBinding[],
  event: KeyboardEvent,
): KeyBinding | undefined {
  const isMac = navigator.platform.startsWith('Mac');
  const [wanted, other] = isMac ? [event.metaKey, event.ctrlKey] : [event.ctrlKey, event.metaKey];
  if (other || event.altKey) return undefined;
  return bindings.findLast(({ key, shift, osModifierKey = false }) => {
    if (osModifierKey !== wanted || key.toLowerCase() !== event.key.toLowerCase()) return false;
    // Signs such as "+" need Shift on some keyboards only.
    const isSign = /^[^a-z]$/i.test(key);
    return isSign && shift === undefined ? true : event.shiftKey === (shift ?? false);
  });
}
