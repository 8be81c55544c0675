/** A plain look at its form. Whether somebody reads what is sent there only the sending tells. */
export function isValidEmail(text = ''): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);
}

/** Takes what users type for a link, also without "https://". */
export function isValidUrl(text: string): boolean {
  const hasScheme = /^[^:]+:\/\//.test(text);
  const looksLikeDomain = /[-\w@:%.+~#=]{1,256}\.[a-z0-9()]{1,6}\b/i.test(text);
  return URL.canParse(!hasScheme && looksLikeDomain ? `https://${text}` : text);
}
