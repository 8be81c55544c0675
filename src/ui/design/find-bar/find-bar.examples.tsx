/*
 * Shows the bar with a match found. The wrapper is positioned because the bar places itself
 * absolutely; the handlers do nothing, so the text stays as it is.
 */
import type { Examples } from '../gallery/examples.ts';
import { FindBar } from './find-bar.tsx';

const bar = {
  labels: {
    field: 'Search in this document',
    placeholder: 'Search',
    previous: 'Previous match',
    next: 'Next match',
    close: 'Close search',
  },
  onChange: () => {},
  onGo: () => {},
  onClose: () => {},
};

export const examples: Examples = {
  FindBar: () => (
    <div style={{ position: 'relative', height: 120 }}>
      <FindBar {...bar} value="barnacles" status="1 of 2" canGo />
    </div>
  ),
};
