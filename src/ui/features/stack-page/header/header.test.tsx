/*
 * Runs the header of a stack's page in a browser against stubbed answers: writing the title and
 * description, taking a suggested description, and uploading a picture. Most tests replace
 * `stacksUpdateStack` with a stub that collects the updates in `sent`, then compare that list with
 * what the user did. `showStackPage` sets the page up, and `using` disposes of it when the test
 * ends. Checks of what goes out are retried through `vi.waitFor`, since sending happens after the
 * key or click.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { cleanup } from 'vitest-browser-react';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import {
  patiently,
  sampleItem,
  sampleStack,
  shareId,
  showStackPage,
} from '../testing/show-stack-page.tsx';

const link = sampleItem('d1', { custom_name: 'Contract' });

// First, for what a window has written itself is no earlier run's.
test('a text that was being written when the application crashed stands in its field, but takes no colleague’s place', async () => {
  // Keyed by the last word of the field's id, which is how `readText` below picks the text.
  const left: Record<string, string> = { title: 'Harb', description: 'Half a sent' };
  const noteRefusedText = vi.fn(async () => {});
  using _ = await showStackPage(sampleStack, [], {
    provide(main) {
      main.provide('stack-refused-texts', { noteRefusedText });
      main.provide('unsent-texts', {
        readText: async (fieldId) => ({
          written: left[fieldId.split(' ').at(-1) ?? ''] ?? '',
          sent: '',
          // Somebody has renamed the stack since.
          begunWith: fieldId.endsWith('title') ? 'Former name' : '',
        }),
        keepText: async () => {},
      });
    },
  });
  const description = page.getByRole('textbox', { name: 'Edit Stack description' });
  await expect.element(description).toHaveValue('Half a sent');
  // The title was begun with `Former name`, but the stack is called `Plans` now. So `Harb` is
  // noted as refused and `Plans` stays, while the description, begun with an empty text, returns
  // to its field.
  await vi.waitFor(() => expect(noteRefusedText).toHaveBeenCalledWith('Harb'), patiently);
  await expect.element(page.getByRole('button', { name: 'Plans' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
});

test('a title and a description are changed where they stand', async () => {
  using shown = await showStackPage(sampleStack, []);
  const sent: unknown[] = [];
  // Answers with the unchanged stack, whatever was sent.
  shown.answers.stacksUpdateStack = ({ stack_data_updates }: never) => {
    sent.push(stack_data_updates);
    return { stack: sampleStack };
  };
  await page.getByRole('button', { name: 'Plans' }).click();
  const title = page.getByRole('textbox', { name: 'Edit Stack title' });
  // Without the spaces around it this is the present name, so Enter has nothing to send.
  await userEvent.fill(title, ' Plans ');
  await userEvent.keyboard('{Enter}');
  // The button must have the focus again, because the next Enter opens the field through it.
  await expect.element(page.getByRole('button', { name: 'Plans' })).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await userEvent.fill(title, 'Gone');
  await userEvent.keyboard('{Escape}');
  // Covers both attempts so far: the unchanged name and the one given up with Escape.
  expect(sent).toEqual([]);
  await userEvent.keyboard('{Enter}');
  await userEvent.fill(title, 'Harbour');
  // The window has lost the keyboard: its field keeps it for the way back.
  title.element().dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
  await expect.element(title).toBeVisible();
  expect(sent).toEqual([]);
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(
    () => expect(sent).toEqual([[{ field: { '.tag': 'name_update', name_update: 'Harbour' } }]]),
    patiently,
  );
  // Found through the heading and not by name, so the step doesn't depend on which name the button
  // shows by now.
  await page.getByRole('heading', { level: 1 }).getByRole('button').click();
  // A title of spaces alone is sent as `Untitled Stack`. It is the second update, hence `sent[1]`.
  await userEvent.fill(title, '  ');
  await userEvent.keyboard('{Enter}');
  const untitled = { '.tag': 'name_update', name_update: 'Untitled Stack' };
  await vi.waitFor(() => expect(sent[1]).toEqual([{ field: untitled }]), patiently);
  await page.getByRole('button', { name: 'Describe what’s inside...' }).click();
  // Shift+Enter breaks the line and Enter alone sends, so the two words arrive as one text,
  // `One\nTwo`.
  await userEvent.keyboard('One{Shift>}{Enter}{/Shift}Two{Enter}');
  const description = { '.tag': 'description_update', description_update: 'One\nTwo' };
  await vi.waitFor(() => expect(sent[2]).toEqual([{ field: description }]), patiently);
});

test('what is being written outlasts the right to write it, and the page', async () => {
  const noteRefusedText = vi.fn(async () => {});
  using shown = await showStackPage(sampleStack, [], {
    provide: (main) => main.provide('stack-refused-texts', { noteRefusedText }),
  });
  await page.getByRole('button', { name: 'Describe what’s inside...' }).click();
  await userEvent.keyboard('Half a sentence');
  // A locator looks its element up anew at each use, so this one also finds the button that comes
  // back later.
  const mayWrite = page.getByRole('button', { name: 'Plans' });
  // Takes the right to edit away while the field is open. The button goes, but the text can still
  // be finished, and Enter then has it noted as refused.
  stackDetails.takeStack(shareId, { ...sampleStack, permission: { '.tag': 'read' } });
  await expect.element(mayWrite).not.toBeInTheDocument();
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(
    () => expect(noteRefusedText).toHaveBeenCalledWith('Half a sentence'),
    patiently,
  );

  stackDetails.takeStack(shareId, sampleStack);
  await mayWrite.click();
  await userEvent.fill(page.getByRole('textbox', { name: 'Edit Stack title' }), 'Harbour');
  // Unmounts the page with the field still open and no Enter pressed; the new name has to be sent
  // all the same.
  await cleanup();
  await vi.waitFor(
    () => expect(JSON.stringify(shown.callApiV2.mock.calls)).toContain('"name_update":"Harbour"'),
    patiently,
  );
});

test('a name that is far too long leaves the page to the stack', async () => {
  // Eight characters 625 times make a name of 5000.
  const name = 'Harbour '.repeat(625);
  using _shown = await showStackPage({ ...sampleStack, stack_data: { name } }, [link]);
  await expect.element(page.getByRole('heading', { level: 1 })).toBeVisible();
  const { clientHeight } = page.getByRole('heading', { level: 1 }).element();
  expect(clientHeight).toBeLessThan(300);
});

test('the assistant suggests a description, which the user takes', async () => {
  const answer = (text: string) => ({
    messages: [{ messageType: { case: 'assistantMessage', value: { text } } }],
  });
  // Stands for storing the suggestion: it gives the text back and forbids another for an hour,
  // 3,600,000 milliseconds. That is why `New suggestion` is disabled below.
  const commitStackDescriptionSuggestion = vi.fn(async (_id: string, text: string) => ({
    text,
    canRegenerate: false,
    regenerationCooldownExpiresAt: Date.now() + 3_600_000,
  }));
  // More than are read together, and the assistant can read none of them.
  const newer = Array.from({ length: 11 }, (_, index) =>
    sampleItem(`newer-${index}`, { last_modified_time_utc_sec: 9 }),
  );
  // The assistant's answer comes in two snapshots. The second replaces the first, and its source
  // mark `[1]` must not reach the user.
  using shown = await showStackPage(sampleStack, [link, ...newer], {
    api: {
      grpc: { getConversationResponse: () => of(answer('All'), answer('All about buoys [1].')) },
    },
    stacks: {
      commitStackDescriptionSuggestion,
      readStackDescriptionSuggestion: async () => ({ canRegenerate: true }),
    },
    provide: (main) =>
      main.provide('url-metadata', {
        metadataForUrls: (links) =>
          of(
            Object.fromEntries(
              links.map(({ url }) => {
                // Marks `link` alone as readable. It has to be found behind the eleven newer
                // items, or the assistant would have nothing to go on.
                const summarizableStatus = url === link.url ? 'ok' : 'no_access';
                return [url, { url, uuid: url, title: '', summarizableStatus } as UrlMetadata];
              }),
            ),
          ),
      }),
  });
  const sent: unknown[] = [];
  shown.answers.stacksUpdateStack = ({ stack_data_updates }: never) => {
    sent.push(stack_data_updates);
    return { stack: sampleStack };
  };
  await page.getByRole('button', { name: 'Suggest description' }).click();
  await expect.element(page.getByText('All about buoys.')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'New suggestion' })).toBeDisabled();
  await page.getByRole('button', { name: 'Use suggestion' }).click();
  // The text is sent as it was shown, without the mark.
  await vi.waitFor(
    () =>
      expect(sent).toEqual([
        [{ field: { '.tag': 'description_update', description_update: 'All about buoys.' } }],
      ]),
    patiently,
  );
});

// Each row gives the name for the test's title, the button to open, the role of the `Upload`
// control and the tag of the expected update.
test.each([
  ['sign', 'Stack emoji', 'tab', 'logo_update'],
  ['cover', 'Add cover', 'menuitem', 'banner_update'],
])(
  'a picture is dropped for the %s, and doesn’t go into the stack',
  async (_, opener, role, tag) => {
    using shown = await showStackPage(sampleStack, []);
    const sent: unknown[] = [];
    shown.answers.stacksUpdateStack = ({ stack_data_updates }: never) => {
      sent.push(stack_data_updates);
      return { stack: sampleStack };
    };
    await page.getByRole('button', { name: opener }).click();
    await page.getByRole(role, { name: 'Upload' }).click();
    const dataTransfer = new DataTransfer();
    dataTransfer.items.add(new File(['x'], 'buoy.png', { type: 'image/png' }));
    const area = page.getByText('Drop files here to upload');
    // Made by hand with a file in it; it has to bubble to reach handlers on elements around the
    // text.
    const drop = new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true });
    area.element().dispatchEvent(drop);
    // The file's single byte `x` is `eA==` in base64, and the expected size, 4, matches the length
    // of that text.
    const field = {
      '.tag': tag,
      content_base64: 'eA==',
      content_type: 'image/png',
      content_size: 4,
    };
    // Compares the whole list, so a second update from the same drop would fail the test.
    await vi.waitFor(() => expect(sent).toEqual([[{ field }]]), patiently);
    await expect.element(area).not.toBeInTheDocument();
    // Once the upload is done the chooser closes and the keyboard is back where the user began.
    await expect.element(page.getByRole('button', { name: opener })).toHaveFocus();
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  },
);
