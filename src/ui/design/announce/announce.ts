import * as styles from './announce.css.ts';

/** Milliseconds. Later nobody comes upon the text while reading the page. */
const keptForMs = 5000;
/** Milliseconds. What is in a region when that appears is not read aloud. */
const appearanceMs = 100;

const regions = new Map<'polite' | 'assertive', HTMLElement>();

export interface AnnounceOptions {
  /** Interrupts what is being said: for what waits for the user. */
  isUrgent?: boolean;
}

/**
 * Has screen readers say a text: for changes that only show, such as the number of results. Notices say
 * theirs themselves.
 */
export function announce(text: string, { isUrgent = false }: AnnounceOptions = {}): void {
  if (!text.trim()) return;
  const region = regionOf(isUrgent ? 'assertive' : 'polite');
  const line = document.createElement('div');
  line.textContent = text;
  setTimeout(() => {
    region.append(line);
    setTimeout(() => line.remove(), keptForMs);
  }, appearanceMs);
}

/** Outside the page, as dialogs silence that. */
function regionOf(politeness: 'polite' | 'assertive'): HTMLElement {
  const known = regions.get(politeness);
  if (known?.isConnected) return known;
  const region = document.createElement('div');
  region.className = styles.region;
  region.setAttribute('aria-live', politeness);
  document.body.append(region);
  regions.set(politeness, region);
  return region;
}
