const schemes = ['http:', 'https:', 'mailto:', 'sms:', 'tel:'];

/** Links come from pages, documents and the assistant: none may run anything. */
export function isSafeLink(url: string): boolean {
  const parsed = URL.parse(url, 'https://none.example');
  return parsed !== null && schemes.includes(parsed.protocol);
}

/** What users write as an address often lacks the beginning. */
export function toLink(address: string): string | undefined {
  const text = address.trim();
  if (!text || !isSafeLink(text)) return undefined;
  const isWhole = /^(?:[a-z][a-z0-9+.-]*:|[/#])/i.test(text);
  if (isWhole) return text;
  return text.includes('@') && !text.includes('/') ? `mailto:${text}` : `https://${text}`;
}

/** Whether somebody who has this text means the page or person that it leads to. */
export function isAddress(text: string): boolean {
  const isWhole = /^(?:https?:\/\/|www\.|mailto:|tel:)\S+$/i.test(text);
  return isWhole && isSafeLink(text) && URL.canParse(toLink(text) ?? '');
}
