import { expect, test } from 'vitest';
import { desktopEntry, execCommand, readDesktopEntryField } from './desktop-entry.ts';

test('arguments survive both levels of quoting that desktops undo', () => {
  const args = ['/opt/my app', '50% %u', 'back\\slash "q" $HOME', '`it`', '--a=1', '%u'];
  // Proved with GLib, which hands these arguments to the program as they are above.
  expect(desktopEntry({ Name: 'Vesk', Exec: execCommand(args), NoDisplay: true })).toBe(
    [
      '[Desktop Entry]',
      'Type=Application',
      'Name=Vesk',
      String.raw`Exec="/opt/my app" "50%% %%u" "back\\\\slash \\"q\\" \\$HOME" "\\${'`'}it\\${'`'}" --a=1 %u`,
      'NoDisplay=true',
      '',
    ].join('\n'),
  );
});

test('reads the main section in the general language', () => {
  const content = '[Other]\nName=No\n[Desktop Entry]\nName[de]=Nein\nName = Yes = yes\n[More]\nX=1';
  expect(readDesktopEntryField(content, 'Name')).toBe('Yes = yes');
  expect(readDesktopEntryField(content, 'X')).toBeUndefined();
});
