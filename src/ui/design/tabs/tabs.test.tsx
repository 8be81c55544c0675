/*
 * Runs the tabs in a real browser and checks selection, focus, the place of the bar, kept panels
 * and the overflow menu. A small stateful owner reports each selection to a mock and then applies
 * it, as an application would. Menus, focus and the bar settle some time after an event, so many
 * checks poll instead of looking once.
 */
import { useState } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Tabs } from './tabs.tsx';
import type { TabsGroupProps } from './tabs-group.tsx';

const onSelection = vi.fn();
const onClick = vi.fn();
// The mocks are shared by the whole module, so calls of one test would otherwise count in the
// next.
beforeEach(() => vi.clearAllMocks());

/**
 * A locator looks its element up anew at each use, so it stays valid when tabs are rendered again.
 */
const tab = (name: string) => page.getByRole('tab', { name });
const selector = page.getByTestId('tvmTabsSelector');

interface ExampleProps extends TabsGroupProps {
  labels?: readonly string[];
  isCostly?: boolean;
  width?: number;
}

function Example({
  labels = ['One', 'Two', 'Three'],
  isCostly = false,
  width = 600,
  ...props
}: ExampleProps) {
  // Labels serve as ids here, and the first one is selected at the start.
  const [selectedTab, setSelectedTab] = useState(labels[0] ?? '');
  return (
    <div style={{ width }}>
      <Tabs
        selectedTab={selectedTab}
        onSelection={(id) => {
          onSelection(id);
          setSelectedTab(id);
        }}
      >
        <Tabs.Group aria-label="Views" {...props}>
          {labels.map((label) => (
            <Tabs.Tab key={label} id={label} onClick={onClick}>
              {label}
            </Tabs.Tab>
          ))}
        </Tabs.Group>
        {labels.map((label) => (
          <Tabs.Panel key={label} tabId={label} isCostly={isCostly}>
            <input aria-label={`Field of ${label}`} />
          </Tabs.Panel>
        ))}
      </Tabs>
    </div>
  );
}

async function isSelected(name: string) {
  await expect.element(tab(name)).toHaveAttribute('aria-selected', 'true');
}

/** Whether the bar stands under the tab. */
async function isUnder(name: string) {
  // Polls because the bar may still be sliding. A difference below one pixel is allowed for
  // fractions.
  await vi.waitFor(() => {
    const bar = selector.element().getBoundingClientRect();
    const { left, width } = tab(name).element().getBoundingClientRect();
    expect(Math.abs(bar.left - left)).toBeLessThan(1);
    expect(Math.abs(bar.width - width)).toBeLessThan(1);
  }, 20_000);
}

it('selects along with the focus, round the ends', async () => {
  await renderInTheme(<Example />);
  await userEvent.keyboard('{Tab}');
  // From the first of three tabs, left gives index -1, which is the last; right from there gives 3
  // % 3 = 0, the first again.
  for (const [key, name] of [
    ['{ArrowLeft}', 'Three'],
    ['{ArrowRight}', 'One'],
    ['{ArrowRight}', 'Two'],
  ] as const) {
    await userEvent.keyboard(key);
    await isSelected(name);
    expect(document.activeElement).toBe(tab(name).element());
    await isUnder(name);
  }
  // Leaves the row for the field in the selected panel, which shows that the other tabs aren't
  // stops on the way.
  await userEvent.keyboard('{Tab}');
  expect(document.activeElement).toBe(page.getByLabelText('Field of Two').element());
  await userEvent.keyboard('{Control>}{ArrowUp}{/Control}');
  expect(document.activeElement).toBe(tab('Two').element());
  // As screen readers do it.
  (tab('Three').element() as HTMLElement).focus();
  // Moving the focus by script selects nothing, so Enter has to do it.
  await userEvent.keyboard('{Enter}');
  await isSelected('Three');
});

it('hears only the first click on a tab', async () => {
  await renderInTheme(<Example />);
  await tab('Two').click();
  await tab('Two').click();
  await tab('Three').click({ button: 'right' });
  // The second click finds the tab settled, and the right button doesn't select, so one call is
  // left of three clicks.
  expect(onSelection.mock.calls).toEqual([['Two']]);
  expect(onClick).toHaveBeenCalledOnce();
});

// The owner here never applies the selection, so "One" stays selected throughout while the wanted
// tab changes.
it('goes back to a tab that still looks selected while another page comes', async () => {
  await renderInTheme(
    <Tabs selectedTab="One" onSelection={onSelection}>
      <Tabs.Group aria-label="Views">
        <Tabs.Tab id="One">One</Tabs.Tab>
        <Tabs.Tab id="Two">Two</Tabs.Tab>
      </Tabs.Group>
    </Tabs>,
  );
  for (const name of ['One', 'Two', 'One']) await tab(name).click();
  // The first click on "One" is silent, as nothing else was wanted. After "Two" the same click
  // counts, because it takes the earlier wish back.
  expect(onSelection.mock.calls).toEqual([['Two'], ['One']]);
});

it.each([
  [true, 'typed'],
  [false, ''],
])('keeps the content of costly panels only: %s', async (isCostly, expected) => {
  // The field is uncontrolled: its text lives in the DOM element and is lost as soon as the panel
  // is unmounted.
  await renderInTheme(<Example isCostly={isCostly} />);
  const field = page.getByLabelText('Field of One');
  await field.fill('typed');
  await tab('Two').click();
  await expect.element(page.getByRole('tabpanel')).toHaveAttribute('id', 'Two-panel');
  // Even a costly panel isn't rendered before its tab was selected for the first time.
  expect(page.getByLabelText('Field of Three').query()).toBeNull();
  await tab('One').click();
  await expect.element(field).toHaveValue(expected);
});

it('measures from the right where the script runs to the left', async () => {
  await renderInTheme(
    <div dir="rtl">
      <Example />
    </div>,
  );
  await tab('Two').click();
  await isUnder('Two');
  // The minus sign proves that the offset is counted from the right edge; a right place alone
  // could come from either side.
  expect(selector.element().getAttribute('style')).toContain('translateX(-');
});

const longLabels = ['Documents', 'Messages', 'Calendar', 'Conversations', 'Recently opened'];

// Changes the width from 800 to 340 and back, with a tab selected that fits only at first.
it('puts the tabs that do not fit into a menu, which is named after a selected one', async () => {
  const { rerender } = await renderInTheme(
    <Example variant="responsive" labels={longLabels} width={800} />,
  );
  const menu = page.getByRole('button');
  await tab('Recently opened').click();
  await isUnder('Recently opened');
  // While all tabs fit there is no menu button at all.
  expect(menu.query()).toBeNull();

  await rerender(<Example variant="responsive" labels={longLabels} width={340} />);
  await expect.element(menu).toHaveTextContent('Recently opened');
  // The bar gives up its width, since the selected tab is no longer in the visible row.
  await vi.waitFor(() => expect(selector.element().getBoundingClientRect().width).toBe(0), 20_000);

  await menu.click();
  const row = (name: string) => page.getByRole('menuitemradio', { name });
  await expect.element(row('Recently opened')).toHaveAttribute('aria-checked', 'true');
  // Forgets the earlier click, so that the next check sees only what hovering does.
  onSelection.mockClear();
  await row('Conversations').hover();
  expect(onSelection).not.toHaveBeenCalled();
  await row('Conversations').click();
  await vi.waitFor(() => expect(row('Conversations').query()).toBeNull(), 20_000);
  await isSelected('Conversations');
  await expect.element(menu).toHaveTextContent('Conversations');

  await rerender(<Example variant="responsive" labels={longLabels} width={800} />);
  await vi.waitFor(() => expect(menu.query()).toBeNull(), 20_000);
  await isUnder('Conversations');
});

it('goes on into the menu and out of it by the arrow keys', async () => {
  await renderInTheme(<Example variant="responsive" labels={longLabels} width={340} />);
  // Where the last test has left it, the pointer would choose a row as soon as the menu opens.
  await page.elementLocator(document.documentElement).hover({ position: { x: 1, y: 1 } });
  // Waits for the measurement: before it the visibility map is empty and each tab counts as
  // visible, so the arrow key wouldn't open the menu.
  await expect.element(page.getByRole('button', { name: 'More' })).toBeVisible();
  const focused = () => document.activeElement;
  // Left from the first tab wraps round to the last, which stands in the menu and so opens it.
  await userEvent.keyboard('{Tab}{ArrowLeft}');
  await isSelected('Recently opened');
  const last = page.getByRole('menuitemradio', { name: 'Recently opened' });
  await vi.waitFor(() => expect(focused()).toBe(last.element()), 20_000);
  await userEvent.keyboard('{ArrowLeft}');
  await isSelected('Conversations');
  const other = page.getByRole('menuitemradio', { name: 'Conversations' });
  await vi.waitFor(() => expect(focused()).toBe(other.element()), 20_000);
  // Goes from index 3 to 4 and then to 5 % 5 = 0, a visible tab, so the menu closes and the tab
  // itself takes the focus.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}');
  await isSelected('Documents');
  await vi.waitFor(() => expect(focused()).toBe(tab('Documents').element()), 20_000);
  await vi.waitFor(() => expect(other.query()).toBeNull(), 20_000);
});
