import english from './catalog/en.json' with { type: 'json' };

/** Message key to text, in one language. An empty text counts as missing. */
export type MessageCatalog = Readonly<Record<string, string>>;

/**
 * Built pages and threads have the texts of the code that they have loaded: each file brings its own
 * (`scripts/pages/texts-of-chunks.ts`). All others have the whole catalog.
 */
export const englishMessageCatalog: MessageCatalog = english;

/** For texts that no code here names, such as one that another process asks it to show. */
export async function loadAllEnglish(): Promise<void> {
  Object.assign(english, (await import('./languages/en.ts')).default);
}

/** Invisible sign (zero-width space) that a text on screen came from the catalog. */
export const catalogMark = '\u200b';

/**
 * English with the mark before each text. This language has no plural rules, so a counted
 * message is looked up without a form: its `_other` text stands there.
 */
export function catalogToDebugMessages(catalog: MessageCatalog): MessageCatalog {
  return Object.fromEntries(
    Object.entries(catalog)
      .filter(([, text]) => text !== '')
      .map(([key, text]) => [key.replace(/_other$/, ''), catalogMark + text]),
  );
}

/**
 * The languages beside English. Each is large: a process loads the one that it shows. Modules stand
 * around the catalogs, since a browser that gets them unbundled refuses JSON asked for by `import()`.
 */
export function localeBundles() {
  return {
    'en-GB': () => import('./languages/en-GB.ts'),
    'fr-CA': () => import('./languages/fr-CA.ts'),
    ja: () => import('./languages/ja.ts'),
  };
}
