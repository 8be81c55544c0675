const selectors = [
  'button',
  '[role="button"]',
  '[role="link"]',
  '[href]',
  'select',
  'textarea',
  '[role="textbox"]',
].map((selector) => `${selector}:not([tabindex="-1"])`);

const anythingElse = '[tabindex]:not([tabindex="-1"])';

/** What the Tab key reaches inside a panel. Rows are not among it: the arrow keys reach them. */
export function interactiveElements(
  panel: HTMLElement,
  extraSelectors: string | readonly string[] = [],
): HTMLElement[] {
  const all = [...selectors, ...[extraSelectors].flat(), anythingElse];
  return [...panel.querySelectorAll<HTMLElement>(all.join(','))];
}
