import DOMPurify from 'dompurify';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';

/**
 * The description of an event as HTML that can do nothing but be read and lead to web pages. Undefined
 * when there is nothing to read. Anybody may have written it: without these rules an invitation could
 * restyle the page, or lay itself over it.
 */
export function renderCalendarDescription(
  description: CalendarEvent['description'],
): string | undefined {
  const { contentType, content = '' } = description ?? {};
  if (contentType !== 'text/html' && contentType !== 'text/plain') return undefined;
  const html = isHtml(content) ? content : plainTextToHtml(content);
  const body = DOMPurify.sanitize(html, {
    RETURN_DOM: true,
    FORBID_ATTR: ['style', 'class', 'id'],
    FORBID_TAGS: [
      'style',
      'form',
      'input',
      'button',
      'select',
      'textarea',
      'img',
      'video',
      'audio',
    ],
    ALLOWED_URI_REGEXP: /^(?:https?|mailto):/i,
  });
  if (!body?.textContent?.trim()) return undefined;
  // Links open in the user's browser: the page itself goes nowhere.
  for (const link of body.querySelectorAll('a')) link.target = '_blank';
  return body.innerHTML;
}

const isHtml = (text: string) => /<\/?[a-z][^>]*>|&(?:\w+|#\d+);/i.test(text);

function plainTextToHtml(text: string): string {
  return text
    .trim()
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replace(/https?:\/\/[^\s"]*[^\s".,;:!?)]/g, '<a href="$&">$&</a>')
    .replaceAll('\n', '<br>');
}
