/** Which Windows a browser names. Each flag is true or absent. */
export function parseWindowsOsInfo(userAgent: string, isWindows: boolean | undefined) {
  // The patterns below are all in lower case, so the text must be too.
  const text = userAgent.toLowerCase();
  const names = (pattern: RegExp) => pattern.test(text) || undefined;
  // Worked out first because such a browser may name Windows 98 as well: "Windows 98; Win 9x 4.90"
  // sets this flag and leaves windows98 absent.
  const windowsME = names(/win 9x 4\.90|windows 9x 4\.90|windows me/);
  const upTo7 = {
    windowsME,
    windows3_11: names(/win16/),
    windows95: names(/windows 95|win95|windows_95/),
    windows98: windowsME ? undefined : names(/windows 98|win98/),
    windowsCE: names(/windows ce/),
    windowsNT4_0: names(/windows nt 4\.0|winnt|windows nt(?:[^ ]| \D)/),
    windows2000: names(/windows nt 5\.0|windows 2000/),
    windowsXP: names(/windows nt 5\.1|windows xp/),
    windowsXPx64: names(/windows nt 5\.2/),
    windowsVista: names(/windows nt 6\.0|windows vista/),
    windows7: names(/windows nt 6\.1/),
  };
  // Looks at the older versions alone. "Windows NT 10.0" matches none of them, so win8OrHigher
  // then follows from isWindows, as it does for a Windows whose version no pattern knows.
  const win7OrLower = Object.values(upTo7).some(Boolean) || undefined;
  return {
    ...upTo7,
    windows8: names(/windows nt 6\.2/),
    windows8_1: names(/windows nt 6\.3/),
    windows10: names(/windows nt 6\.4|windows nt 10\.0/),
    win7OrLower,
    win8OrHigher: (isWindows && !win7OrLower) || undefined,
  };
}
