/*
 * Checks that the card opens by pointer and keyboard, and that its edit and delete buttons act
 * without opening it.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { AgentCard } from './agent-card.tsx';

it('opens by press and key, and leaves its buttons to themselves', async () => {
  const onClick = vi.fn();
  const onEdit = vi.fn();
  const onDelete = vi.fn();
  await renderInTheme(
    <AgentCard
      theme={1}
      title="Radar"
      description="Risks"
      onClick={onClick}
      onEdit={onEdit}
      onDelete={onDelete}
    />,
  );
  // An exact name is needed, as "Edit Radar" contains the title too.
  const card = page.getByRole('button', { name: 'Radar', exact: true });
  // Screen readers tell nothing of a button in another one.
  expect(document.querySelector('button button, [role="button"] button')).toBeNull();
  await card.click();
  // The click left the focus on the card, so Enter and space press it again: 1 + 1 + 1 = 3.
  await userEvent.keyboard('{Enter} ');
  expect(onClick).toHaveBeenCalledTimes(3);
  // No details handler is given, so Tab lands on edit. Space and the click below make 2.
  await userEvent.keyboard('{Tab} ');
  await page.getByRole('button', { name: 'Edit Radar' }).click();
  expect(onEdit).toHaveBeenCalledTimes(2);
  await page.getByRole('button', { name: 'Delete Radar' }).click();
  expect(onDelete).toHaveBeenCalledOnce();
  expect(onClick).toHaveBeenCalledTimes(3);
});
