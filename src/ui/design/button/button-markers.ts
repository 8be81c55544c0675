/** Attributes by which code recognises buttons in the page. */
export const buttonMarkers = {
  button: 'data-tvm-button',
  content: 'data-tvm-button-content',
  iconButton: 'data-tvm-icon-button',
  splitButton: 'data-tvm-split-button',
} as const;

export function markerSelector(marker: keyof typeof buttonMarkers): string {
  return `[${buttonMarkers[marker]}]`;
}
