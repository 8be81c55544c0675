import { createContext } from 'react';
import type { IconButtonProps } from '../button/icon-button.tsx';
import type { BreadcrumbLinkProps } from './breadcrumb-link.tsx';
import type { BreadcrumbLook } from './breadcrumb-size.ts';

export interface BreadcrumbContextValue extends BreadcrumbLook {
  /** A measuring copy reports its width and what its place in the menu is made of. */
  updateSegment: (index: number, linkProps: BreadcrumbLinkProps, width: number) => void;
  hasTrailingDivider: boolean;
  overflowTriggerProps: IconButtonProps;
  /** Grows when all copies are to measure again. */
  remeasureCounter: number;
  requestRemeasure: () => void;
}

export const BreadcrumbContext = createContext<BreadcrumbContextValue>({
  size: 'small',
  typography: 'title',
  updateSegment: () => {},
  hasTrailingDivider: false,
  overflowTriggerProps: {},
  remeasureCounter: 0,
  requestRemeasure: () => {},
});

/** The place in the path, for the copies that are measured; null for the links on the line. */
export const MeasuredIndexContext = createContext<number | null>(null);
