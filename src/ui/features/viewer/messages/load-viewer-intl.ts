import { createIntl } from 'react-intl';

/** Formats the viewer's texts and numbers in one language. */
export type ViewerIntl = ReturnType<typeof createIntl>;

/** The English texts stand beside the code that shows them. */
export async function loadViewerIntl(locale: string): Promise<ViewerIntl> {
  return createIntl({ locale, defaultLocale: 'en', messages: {}, onError: () => {} });
}
