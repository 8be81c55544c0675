import { createContext } from 'react';

export interface TableContextValue {
  /** Whether the table is made of table elements, or of others with their roles. */
  isNative: boolean;
  spacing: 'small' | 'medium' | 'large' | 'xlarge';
  verticalAlign: 'top' | 'center';
  hasDividers: boolean;
}

export const TableContext = createContext<TableContextValue>({
  isNative: false,
  spacing: 'medium',
  verticalAlign: 'center',
  hasDividers: false,
});
