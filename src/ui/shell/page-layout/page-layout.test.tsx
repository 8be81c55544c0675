import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { getEnvironmentContext, setEnvironmentContext } from '#runtime/environment.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { openNativePreferences as openHostPreferences } from '../navigation/open-native-preferences.ts';
import { getHostLoadOutcomeReporter, useTellHostLoaded } from './host-load-outcome.ts';
import { InstructionCard } from './instruction-card.tsx';
import { TwoColumnLayout, useTwoColumnLayout } from './two-column-layout.tsx';

function Columns() {
  return <output>{useTwoColumnLayout().isOneColumn ? 'one' : 'two'}</output>;
}

test('a sidebar stands beside the page as long as there is room', async () => {
  await page.viewport(1280, 800);
  const layout = (width: number, sidebar?: string) => (
    <div style={{ width }}>
      <TwoColumnLayout mainChildren={<Columns />} sidebarChildren={sidebar} />
    </div>
  );
  const screen = await renderInTheme(layout(900, 'Later'));
  const columns = screen.getByRole('status');
  await expect.element(columns).toHaveTextContent('two');
  await screen.rerender(layout(700, 'Later'));
  await expect.element(columns).toHaveTextContent('one');
  const { top } = screen.getByText('Later').element().getBoundingClientRect();
  expect(top).toBeLessThan(columns.element().getBoundingClientRect().top);
  await screen.rerender(layout(900));
  await expect.element(columns).toHaveTextContent('one');
});

test('a card that only announces can’t be pressed', async () => {
  const onClick = vi.fn();
  const screen = await renderInTheme(
    <>
      <InstructionCard title="Plan" icon="🗓️" description="My week" onClick={onClick} />
      <InstructionCard title="Soon" icon="" isComingSoon onClick={onClick} />
    </>,
  );
  await screen.getByRole('button', { name: /Soon/ }).click({ force: true });
  expect(onClick).not.toHaveBeenCalled();
  await screen.getByRole('button', { name: /Plan/ }).click();
  expect(onClick).toHaveBeenCalledOnce();
});

test('a host opens the settings that it holds for us', async () => {
  const openNativePreferences = vi.fn();
  vi.stubGlobal('ostrelInitializationComplete', Promise.resolve());
  vi.stubGlobal('controller', {
    areNativePreferencesAvailable: async () => true,
    openNativePreferences,
  });
  await openHostPreferences();
  expect(openNativePreferences).toHaveBeenCalledWith('vesk_tab');
  vi.unstubAllGlobals();
});

test('a host that can’t be told is none', async () => {
  expect(await getHostLoadOutcomeReporter()).toBeNull();
  const controller = {
    told: [] as unknown[],
    reportWqxLoadOutcome(outcome: unknown) {
      this.told.push(outcome);
    },
  };
  vi.stubGlobal('ostrelInitializationComplete', Promise.resolve());
  vi.stubGlobal('controller', controller);
  const outcome = { isSuccess: true, metadata: {} };
  (await getHostLoadOutcomeReporter())?.reportWqxLoadOutcome(outcome);
  expect(controller.told).toEqual([outcome]);
  vi.stubGlobal('ostrelInitializationComplete', Promise.reject(new Error('gone')));
  expect(await getHostLoadOutcomeReporter()).toBeNull();
  vi.unstubAllGlobals();
});

function Hosted({ isReady }: { isReady: boolean }) {
  useTellHostLoaded(isReady);
  return String(isReady);
}

test('a host learns once that a page is there, and not before it is', async () => {
  const context = getEnvironmentContext();
  setEnvironmentContext({
    version: '1.2.3',
    platform: 'linux',
    environment: 'test',
    buildChannel: 'test',
    surface: 'desktop',
    veskExperience: 'vesk_embedded',
    appPath: '',
    discoveryProfilerEnabled: false,
  });
  onTestFinished(() => context && setEnvironmentContext(context));
  const reportWqxLoadOutcome = vi.fn();
  vi.stubGlobal('ostrelInitializationComplete', Promise.resolve());
  vi.stubGlobal('controller', { reportWqxLoadOutcome });
  onTestFinished(() => void vi.unstubAllGlobals());
  const screen = await renderInTheme(<Hosted isReady={false} />);
  // What it would have been told of by now.
  await getHostLoadOutcomeReporter();
  expect(reportWqxLoadOutcome).not.toHaveBeenCalled();
  for (const isReady of [true, false, true]) await screen.rerender(<Hosted isReady={isReady} />);
  await expect.poll(() => reportWqxLoadOutcome.mock.calls).toHaveLength(1);
});
