import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { MemoryRouter } from 'react-router';
import { EnvironmentProvider } from '#runtime/environment-provider.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';

/** Renders what needs the router and the other things that every page has around it. */
export function renderWithPages(ui: ReactNode, path = '/') {
  return renderInTheme(
    <QueryClientProvider client={queryClient}>
      <MemoryRouter initialEntries={[path]}>
        <EnvironmentProvider>{ui}</EnvironmentProvider>
      </MemoryRouter>
    </QueryClientProvider>,
  );
}
