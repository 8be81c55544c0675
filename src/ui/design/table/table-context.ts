import { createContext } from 'react';

export interface TableContextValue {
  /** Whether the table is made of table elements, or of others with their roles. */
  isNative: boolean;
}

export const TableContext = createContext<TableContextValue>({ isNative: false });
