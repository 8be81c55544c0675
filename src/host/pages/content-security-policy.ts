/**
 * What pages may load and run: their own files, and data from the allowed hosts. Scripts come only
 * from files, so that a text which reaches the page as markup can't run as one.
 */
export function contentSecurityPolicy(options: {
  allowedSources: readonly string[];
  /** The development server writes scripts into the page. */
  inlineScripts: boolean;
}): string {
  const outside = options.allowedSources.join(' ');
  const directives = {
    'default-src': "'self'",
    'script-src': options.inlineScripts ? "'self' 'unsafe-inline'" : "'self'",
    // Editors and floating elements position themselves by style attributes.
    'style-src': "'self' 'unsafe-inline'",
    'img-src': `'self' data: blob: ${outside}`,
    'media-src': `'self' data: blob: ${outside}`,
    'font-src': "'self' data:",
    'connect-src': `'self' data: blob: ${outside}`,
    'frame-src': `'self' blob: ${outside}`,
    'worker-src': "'self' blob:",
    'object-src': "'none'",
    'base-uri': "'none'",
    'form-action': "'none'",
    'frame-ancestors': "'self'",
  };
  return Object.entries(directives)
    .map(([name, sources]) => `${name} ${sources}`.trim())
    .join('; ');
}
