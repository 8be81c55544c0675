/*
 * Runs from top to bottom and writes each document into one folder, replacing those of the same
 * name. The reports are printed from HTML by a browser, the locked, slide and Word files come as
 * bytes from their makers, and the two link files are plain JSON.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { makeLockedOfficeFile, makeLockedPdf } from './make-locked-documents.ts';
import { makeSlides } from './make-sample-slides.ts';
import { makeWordFile } from './make-sample-word-file.ts';
import { drawReport } from './sample-report.ts';

/**
 * Writes the samples of documents into `samples`, where they are committed. A browser prints the reports; they
 * need the fonts "DejaVu Sans" and "Noto Sans CJK JP":
 *
 *     node cloud/files/make-sample-documents.ts
 */
const folder = join(import.meta.dirname, 'samples', 'Documents');
await mkdir(folder, { recursive: true });
const write = (name: string, content: string | Uint8Array) =>
  writeFile(join(folder, name), content);

/**
 * playwright-core brings no browser of its own, so one must be installed; CHROMIUM names it when
 * it is elsewhere.
 */
const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
});
for (const [name, pages] of [
  ['Buoy 2, test report.pdf', 12],
  ['Ten years in the harbour.pdf', 300],
] as const) {
  const page = await browser.newPage();
  await page.setContent(drawReport(name.replace('.pdf', ''), pages));
  await write(
    name,
    await page.pdf({ preferCSSPageSize: true, printBackground: true, tagged: false }),
  );
}
await browser.close();

const salaries = ['Salaries 2027', 'Maya Lindqvist: more than last year', 'All others: too'];
// The file's name tells the password, so the two have to change together.
await write(
  'Salaries, password is harbour.pdf',
  makeLockedPdf([salaries, ['Page two']], 'harbour'),
);
await write('Contract with a password.docx', makeLockedOfficeFile());
await write('Buoy 2 for harbour masters.pptx', makeSlides());
await write('Minutes of the harbour council.docx', makeWordFile());
await write('Shopping list.gdoc', JSON.stringify({ url: 'https://notes.example/shopping-list' }));
// Valid JSON without a url, for the case of a link that leads nowhere.
await write('Lost list.gdoc', '{}');
