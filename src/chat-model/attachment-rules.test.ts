/*
 * Checks which files a batch accepts and which error each of the others gets. The files are plain
 * objects, since the rules read only name, size, type and time of change.
 */
import { expect, test } from 'vitest';
import {
  attachmentLimits,
  checkAttachmentBatch,
  countPendingImageUploads,
  fileTypeCategoryOf,
} from './attachment-rules.ts';

/**
 * Without a media type, the ending of the name alone decides.
 */
const file = (name: string, size = 1, type = '') => ({ name, size, type });
const codesOf = (...[files, options]: Parameters<typeof checkAttachmentBatch>) =>
  checkAttachmentBatch(files, options).errors.map(({ file: { name }, error }) => [name, error]);

test('eleven files at a time are refused together, ten are taken', () => {
  const files = Array.from({ length: 11 }, (_, index) => file(`${index}.txt`));
  // The error names only the first file, though all eleven are refused.
  expect(checkAttachmentBatch(files)).toEqual({
    accepted: [],
    errors: [{ file: files[0], error: 'count' }],
  });
  expect(checkAttachmentBatch(files.slice(1)).accepted).toHaveLength(10);
});

test('any other fault costs only its own file', () => {
  const files = [
    file('edge.PDF', attachmentLimits.bytes),
    file('large.pdf', attachmentLimits.bytes + 1),
    file('program.exe'),
    file('photo.png'),
    file('there.csv', 5),
    file('there.csv', 6),
    file('there.csv', 6),
  ];
  const options = { existing: [{ fileName: 'there.csv', fileSize: 5 }] };
  // The first 'there.csv' matches the existing one. The second differs in size and is accepted,
  // and thereby makes the third a duplicate. The image fails by type because server extraction is
  // off.
  expect(codesOf(files, options)).toEqual([
    ['large.pdf', 'size'],
    ['program.exe', 'type'],
    ['photo.png', 'type'],
    ['there.csv', 'duplicate'],
    ['there.csv', 'duplicate'],
  ]);
});

test('a file with a corrected digit is another one', () => {
  const options = { existing: [{ fileName: 'costs.csv', fileSize: 9, lastModified: 1 }] };
  // Name and size are equal, so only the time of change, 1 or 2, tells the two apart.
  const [same, corrected] = [1, 2].map((lastModified) => ({
    ...file('costs.csv', 9),
    lastModified,
  }));
  expect(
    codesOf(
      [same, corrected].flatMap((it) => it ?? []),
      options,
    ),
  ).toEqual([['costs.csv', 'duplicate']]);
});

test('the 51st image of a conversation is refused; videos have a switch of their own', () => {
  const files = [file('a.jpeg'), file('b.tif'), file('c.pptx'), file('d.mp4')];
  // With 49 images, 'a.jpeg' becomes the 50th and 'b.tif' is one too many. 'c.pptx' doesn't count
  // as an image.
  const options = { isServerExtractionOn: true, imageCount: 49 };
  expect(codesOf(files, options)).toEqual([
    ['b.tif', 'image_upload_limit'],
    ['d.mp4', 'type'],
  ]);
  expect(codesOf(files, { ...options, imageCount: 0, areVideosOn: true })).toEqual([]);
  expect(countPendingImageUploads(files.map((picked) => ({ file: picked })))).toBe(2);
});

// The first pattern that matches any part of the id decides, so 'google_sheet' is found by
// "sheet"; 'task' matches none.
test.each([
  ['google_sheet', 'spreadsheet'],
  ['microsoft_word', 'document'],
  ['pdf', 'pdf'],
  ['email', 'email'],
  ['task', 'other'],
  [undefined, 'other'],
])('the file type %s counts as %s', (id, category) => {
  expect(fileTypeCategoryOf(id)).toBe(category);
});
