/*
 * Draws late parts in a browser and checks when the placeholder gives way to the loaded component.
 * Each test makes its own part, since what was loaded stays with the part across mounts.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { latePart } from './late-part.tsx';

it('shows the placeholder until the part is there, and the part at once from then on', async () => {
  const loading = Promise.withResolvers<() => string>();
  const Part = latePart(
    () => loading.promise,
    () => 'to come',
  );
  const first = await render(<Part />);
  await expect.element(page.getByText('to come')).toBeVisible();
  loading.resolve(() => 'here');
  await expect.element(page.getByText('here')).toBeVisible();
  await first.unmount();
  const { container } = await render(<Part />);
  // Read without waiting or polling: the second mount must start with the loaded component.
  expect(container.textContent).toBe('here');
});

it('a part that was prepared is there at once', async () => {
  const Part = latePart(async () => () => 'here');
  Part.prepare();
  // `prepare` isn't awaited. These microtasks suffice because `load` resolves at once.
  await Promise.resolve().then(() => {});
  const { container } = await render(<Part />);
  expect(container.textContent).toBe('here');
});

it('a part that could not come leaves its placeholder, and the next one drawn tries again', async () => {
  const load = vi.fn(async () => () => 'here');
  // The first load gives nothing, so nothing is remembered and the next mount calls `load` again.
  load.mockResolvedValueOnce(undefined as never);
  const Part = latePart(load, () => 'to come');
  const first = await render(<Part />);
  await expect.element(page.getByText('to come')).toBeVisible();
  await first.unmount();
  await render(<Part />);
  await expect.element(page.getByText('here')).toBeVisible();
});
