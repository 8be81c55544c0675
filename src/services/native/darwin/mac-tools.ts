/** Programs that come with macOS, by their paths. */
export const macTools = {
  mdfind: '/usr/bin/mdfind',
  iconutil: '/usr/bin/iconutil',
  sips: '/usr/bin/sips',
  plutil: '/usr/bin/plutil',
  osascript: '/usr/bin/osascript',
};

export type MacTools = Readonly<typeof macTools>;
