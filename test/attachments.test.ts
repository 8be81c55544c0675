/*
 * Asks about attached files twice, first with the cloud's text extraction and then with its flag
 * switched off, and expects the answer to cite each file by name. The facts asked for stand in the
 * files themselves. The flag has to reach a newly opened chat before the second round attaches
 * anything.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

const attach = (page: Page, name: string, text: string) =>
  page
    .locator('input[type="file"]')
    .first()
    .setInputFiles({ name, mimeType: '', buffer: Buffer.from(text) });

/** A page that says this. */
const createPdf = (text: string) => {
  // The text goes in as it is, so parentheses or backslashes in it would break the PDF string.
  const words = `BT /F1 12 Tf 20 100 Td (${text}) Tj ET`;
  // `Length` counts bytes, which `words.length` matches only for plain ASCII text.
  return `%PDF-1.4
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Kids[4 0 R]/Count 1>> endobj
3 0 obj <</Type/Font/Subtype/Type1/BaseFont/Helvetica>> endobj
4 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 400 200]/Contents 5 0 R/Resources<</Font<</F1 3 0 R>>>>>> endobj
5 0 obj <</Length ${words.length}>> stream
${words}
endstream endobj
trailer <</Root 1 0 R>>
%%EOF`;
};

test('files are read by the cloud or on this machine, and the answer cites them', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  const send = page.getByRole('button', { name: 'Send', exact: true });
  // Looks in the last article only, so a citation in an earlier answer can't pass for this one.
  const citation = (name: string) =>
    page.getByRole('article').last().getByRole('button', { name }).first();
  const ask = async (question: string) => {
    await page.getByLabel('Message to Vesk').fill(question);
    // Waits until Send is enabled instead of pressing it too early.
    await send.and(page.locator(':enabled')).click(patience);
  };

  await page.getByTestId('NavTab-chat').click(patience);
  // The start page takes files too.
  await page.getByLabel('Message to Vesk').waitFor(patience);
  await attach(page, 'tides.txt', 'The station measures every six minutes.');
  await ask('How often does the station measure?');
  await citation('tides.txt').waitFor(patience);

  // Then the page reads them itself, in threads.
  const extraction = 'vesk_2025_08_11_multimodal_uploads_text_support';
  await application.cloud.control.setFlag(extraction, false);
  await page.getByTestId('NavTab-chat').click();
  // The old chat must be gone first, or the file would be attached there.
  await page
    .getByRole('article')
    .first()
    .waitFor({ ...patience, state: 'detached' });
  const input = page.locator('input[type="file"]').first();
  // The accepted types show that the changed flag has arrived: without the cloud's extraction,
  // images are no longer offered.
  await expect.poll(() => input.getAttribute('accept'), patience).not.toContain('.png');
  await attach(page, 'gauge.pdf', createPdf('The gauge shows seven metres.'));
  await page.getByRole('button', { name: 'gauge.pdf' }).waitFor(patience);
  await attach(page, 'stations.csv', 'Station,Height\nFarrow Point,seven metres above\n');
  await page.getByRole('button', { name: 'stations.csv' }).waitFor(patience);
  await ask('Where are the seven metres?');
  await citation('gauge.pdf').waitFor(patience);
  await citation('stations.csv').waitFor(patience);
});
