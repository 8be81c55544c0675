/*
 * Runs useKeptChanges in a small form against a store held in memory, so that a test can watch
 * what is restored, written and cleared. Both tests share `kept`, which readText hands out and
 * keepText overwrites, so its content has to be right before a form is rendered.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { emptyForm, type WorkflowAgentFormValues } from './form-values.ts';
import { useKeptChanges } from './use-kept-changes.ts';

// As an earlier run of the application, and perhaps another version, has left it.
const left = { prompt: 'Find the invoices', theme: 'blue', gone: 1 };
let kept = JSON.stringify(left);
startTestProcess().provide('unsent-texts', {
  readText: async () => ({ written: kept, sent: '' }),
  async keepText(_, { written }) {
    kept = written;
  },
});

/**
 * The button shows the changes as JSON, and a click adds a name to them.
 */
function Form({ loaded = emptyForm }: { loaded?: WorkflowAgentFormValues | undefined }) {
  const [changes, setChanges] = useState<Partial<WorkflowAgentFormValues>>({});
  useKeptChanges('form', loaded, changes, setChanges);
  return (
    <button type="button" onClick={() => setChanges({ ...changes, name: 'Scout' })}>
      {JSON.stringify(changes)}
    </button>
  );
}

test('what was filled in when the application crashed is there again, until the form is left', async () => {
  const screen = await renderInTheme(<Form />);
  const form = page.getByRole('button');
  // The brace right after the prompt proves that neither `theme` nor `gone` came back.
  await expect.element(form).toHaveTextContent('{"prompt":"Find the invoices"}');
  await form.click();
  // The comma at the end matters: `loaded` is stored behind the changes, as the base for a later
  // join.
  await expect.poll(() => kept).toContain('{"prompt":"Find the invoices","name":"Scout",');
  await screen.rerender(<p>Elsewhere</p>);
  await expect.poll(() => kept).toBe('');
});

test('what was changed in an agent is joined with what has been published since', async () => {
  const before = { ...emptyForm, name: 'Scout', prompt: 'Find invoices\nBriefly' };
  // The user changed the first line of the prompt, the other machine the second line and the name.
  kept = JSON.stringify({ prompt: 'Find unpaid invoices\nBriefly', loaded: before });
  const loaded = { ...before, name: 'Finder', prompt: 'Find invoices\nBriefly, in French' };
  await renderInTheme(<Form loaded={loaded} />);
  // The name is missing because the user never touched it: "Finder" simply stands in the loaded
  // form.
  const changes = { prompt: 'Find unpaid invoices\nBriefly, in French' };
  await expect
    .poll(() => page.getByRole('button').query()?.textContent)
    .toBe(JSON.stringify(changes));
});
