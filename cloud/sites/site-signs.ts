/*
 * Gives every host a name, a colour and an SVG picture. Hosts in the table have a fixed sign; for
 * others signOf derives one from the letters of the host, so the same host looks the same each
 * time without anything being stored.
 */
import { escapeHtml } from '../server/html-page.ts';

interface SiteSign {
  /** Lines in a square of 32. */
  path: string;
  /** Dark enough for white text. */
  color: string;
  name: string;
}

/** The apps of the sample team, by the hosts of their sites. */
const signs: ReadonlyMap<string, SiteSign> = new Map([
  sign('calendar.example', 'Calendar', '#2b67d1', 'M9 11h14v12H9zM9 15h14M13 8v4M19 8v4'),
  sign('chat.example', 'Chat', '#63306e', 'M8 9h16v11H15l-4 4v-4H8z'),
  sign('drive.example', 'Drive', '#17794a', 'M8 10h6l2 3h8v10H8z'),
  sign('issues.example', 'Issues', '#1f5cc4', 'M9 9h14v14H9zM12.5 16l2.5 2.5 4.5-5'),
  sign('mail.example', 'Mail', '#b93a2b', 'M8 10h16v12H8zM8 11l8 6 8-6'),
  sign('meet.example', 'Meetings', '#0f766e', 'M8 11h11v10H8zM19 15l5-3v8l-5-3'),
  sign('notes.example', 'Notes', '#45413a', 'M10 8h12v16H10zM13 13h6M13 16h6M13 19h4'),
  sign('recordings.example', 'Recordings', '#8a3f0c', 'M12 9l11 7-11 7z'),
  sign('havlund.example', 'Havlund', '#365ed6', 'M8 10h6l2 3h8v10H8z'),
]);

/**
 * Turns one row into a map entry. As a function declaration it can be called by the table above
 * it.
 */
function sign(
  host: string,
  name: string,
  color: string,
  path: string,
): [host: string, sign: SiteSign] {
  return [host, { name, color, path }];
}

export function isSiteOfApp(host: string): boolean {
  return signs.has(host);
}

/** Sites outside the company have the first letter of their name, in a colour of their own. */
export function signOf(host: string): Omit<SiteSign, 'path'> & { picture: string } {
  const site = host.replace(/^www\./, '');
  // "help.havlund.example" shares the sign of "havlund.example". The dot in the ending keeps out
  // hosts that merely end in the same letters.
  const known = signs.get(site.endsWith('.havlund.example') ? 'havlund.example' : site);
  // Taking the remainder at each letter keeps the hue from 0 to 359. For "ab": 97, then (97 * 31 +
  // 98) % 360 = 225.
  const hue = [...site].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 360, 0);
  const color = known?.color ?? `hsl(${hue} 55% 36%)`;
  const letter = escapeHtml(site.charAt(0).toUpperCase());
  const drawing = known
    ? `<path d="${known.path}" fill="none" stroke="#fff" stroke-width="2" stroke-linejoin="round"/>`
    : `<text x="16" y="22" text-anchor="middle" font-family="sans-serif" font-size="18" fill="#fff">${letter}</text>`;
  // The namespace is needed because the picture also serves as an icon in a "data:" address,
  // outside any HTML.
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32" aria-hidden="true">
    <rect width="32" height="32" rx="8" fill="${color}"/>${drawing}</svg>`;
  return { name: known?.name ?? site, color, picture };
}
