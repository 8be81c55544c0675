import type { CalendarEvent, CalendarPerson } from './calendar-event.ts';

/**
 * What a calendar says goes into prompts, and anybody may have written it: a stranger's invitation
 * must not be able to begin a section of ours or to end one.
 */

/** A title or a name, on one line. */
export function promptLine(text: string): string {
  return escapeMarks(text.replace(/\s+/g, ' ').trim());
}

/** A text of several lines. */
export function promptText(text: string): string {
  return escapeMarks(text.trim());
}

function escapeMarks(text: string): string {
  return (
    text
      // Line ends that models know and `^` doesn't are made such that it does.
      .replace(/\r\n?|[\v\f\u0085\u2028\u2029]/g, '\n')
      .replace(/^([^\S\n]*)(?=#{1,6}(\s|$))/gm, '$1\\')
      // Lines of only "=" or "-" make a heading of the one above.
      .replace(/^([^\S\n]*)(?=(=+|-+)[^\S\n]*$)/gm, '$1\\')
      .replaceAll('<', '&lt;')
      .replaceAll('>', '&gt;')
  );
}

/** "Name <address>", or the one that there is. Empty without both. */
export function nameWithAddress({ display_name = '', email = '' }: CalendarPerson): string {
  const [name, address] = [promptLine(display_name), promptLine(email)];
  return name && address ? `${name} <${address}>` : name || address;
}

export function descriptionText({ description }: Pick<CalendarEvent, 'description'>): string {
  const { contentType, content = '' } = description ?? {};
  return contentType === 'text/html' ? htmlToPlainText(content) : content.trim();
}

export function htmlToPlainText(html: string): string {
  return html
    .replace(/<br\b[^>]*>|<\/p>/gi, '\n')
    .replace(/<\/?[a-z!][^>]*>/gi, '')
    .replace(/&nbsp;/g, ' ')
    .replace(/&lt;/g, '<')
    .replace(/&gt;/g, '>')
    .replace(/&amp;/g, '&')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}

/** All web addresses that a description in HTML leads to, in its order. */
export function extractDescriptionLinks({
  description,
}: Pick<CalendarEvent, 'description'>): string[] {
  if (description?.contentType !== 'text/html') return [];
  const links = (description.content ?? '').matchAll(/\bhref\s*=\s*["']?(https?:\/\/[^"'\s>]+)/gi);
  return Array.from(links, ([, address = '']) => address.replaceAll('&amp;', '&'));
}
