/*
 * Renders one view inside the provider and once more without it. The environment has to be set
 * before the first render, because the provider reads it on mounting and keeps that value as
 * state.
 */
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { setEnvironmentContext } from './environment.ts';
import { EnvironmentProvider, useEnvironmentContext } from './environment-provider.tsx';

function View() {
  const { version, isDesktop, isDarwin } = useEnvironmentContext();
  return <p>{`${version} ${isDesktop} ${isDarwin}`}</p>;
}

test('views learn where they are from the provider around them', async () => {
  setEnvironmentContext({
    version: '1.2.3',
    platform: 'darwin',
    environment: 'production',
    buildChannel: 'production',
    surface: 'web',
    veskExperience: 'vesk_native',
    appPath: '/',
    discoveryProfilerEnabled: false,
  });
  // The surface 'web' makes isDesktop false, while the platform 'darwin' makes isDarwin true.
  const screen = await render(<View />, { wrapper: EnvironmentProvider });
  await expect.element(screen.getByText('1.2.3 false true')).toBeVisible();

  // React also reports errors from rendering on the console, which would clutter the output of a
  // passing test.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await expect(render(<View />)).rejects.toThrow(
    'useEnvironmentContext must be used within an EnvironmentProvider',
  );
});
