import { createContext, type ReactNode, use, useState } from 'react';
import { getEnvironmentContext } from './environment.ts';
import type { EnvironmentContext } from './environment-context.ts';

export interface PageEnvironment extends EnvironmentContext {
  /** In a desktop application, not on a web site or in a browser extension. */
  isDesktop: boolean;
  /** On macOS, with its keys and menus. */
  isDarwin: boolean;
}

const PageEnvironmentContext = createContext<PageEnvironment | undefined>(undefined);

/** Hands the page's environment to its views. The page has fetched it before it renders anything. */
export function EnvironmentProvider({ children }: { children: ReactNode }) {
  const [environment] = useState(describePage);
  return <PageEnvironmentContext value={environment}>{children}</PageEnvironmentContext>;
}

export function useEnvironmentContext(): PageEnvironment {
  const environment = use(PageEnvironmentContext);
  if (!environment) {
    throw new Error('useEnvironmentContext must be used within an EnvironmentProvider');
  }
  return environment;
}

function describePage(): PageEnvironment {
  const context = getEnvironmentContext();
  if (!context) throw new Error('The page has to know its environment before it shows views');
  return {
    ...context,
    isDesktop: context.surface === 'desktop',
    isDarwin: context.platform === 'darwin',
  };
}
