/*
 * Builds small archives in memory and checks that listing and reading agree on names with letters
 * outside ASCII, whether or not the archive marks them as Unicode.
 */
import { strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import { listArchive, readFromArchive } from './zip-archive.ts';

it.each([
  ['Windows', Buffer.from([0x47, 0x72, 0x94, 0xe1, 0x65])],
  ['a Mac', Buffer.from('Größe')],
])('reads the names in archives that %s has made', (_, name) => {
  // Without the sign for Unicode, the library writes a byte for each letter.
  const archive = Buffer.from(zipSync({ ['x'.repeat(name.length)]: strToU8('5 m') }));
  // A zip holds each name twice, before the data and in the list at its end, so this runs until no
  // placeholder is left. The placeholder is as long as the name in bytes, so no offset moves.
  for (let at = archive.indexOf('xxx'); at >= 0; at = archive.indexOf('xxx'))
    name.copy(archive, at);
  expect(listArchive(archive).children).toMatchObject([{ name: 'Größe' }]);
  expect(Buffer.from(readFromArchive(archive, '/Größe')).toString()).toBe('5 m');
});

it('leaves names alone that say how they are written', () => {
  const archive = zipSync({ 'Größe, ähnlich': strToU8('5 m') });
  expect(listArchive(archive).children).toMatchObject([{ name: 'Größe, ähnlich' }]);
});
