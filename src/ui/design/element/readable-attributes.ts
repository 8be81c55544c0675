let isOn = true;

/**
 * Whether components that ask for it write their stable class names and test ids. Off, a page
 * carries only the classes that it is drawn with.
 */
export function shouldRenderHumanReadableAttributes(): boolean {
  return isOn;
}

export function setHumanReadableAttributes(value: boolean): void {
  isOn = value;
}
