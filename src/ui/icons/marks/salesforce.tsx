import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const salesforce: Drawing = {
  shapes: () => (
    <path
      d="M10 6.200a4.600 4.600 0 0 1 7.300 1.100 4.900 4.900 0 1 1 1 9.300 4 4 0 0 1-5 1.800 4.700 4.700 0 0 1-8.300-.7A4.300 4.300 0 0 1 2.700 10 4.700 4.700 0 0 1 10 6.200z"
      fill="#00a1e0"
    />
  ),
};

export const [SalesforceBright, SalesforceDark] = createIconPair('Salesforce', salesforce);
