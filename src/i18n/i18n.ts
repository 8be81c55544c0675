import { setFailureTexts } from '#runtime/errors/failure-texts.ts';
import type { Messages } from './generated/messages.ts';
import {
  isPseudoLocale,
  isSupportedLocale,
  type SupportedLocale,
  type UiLocale,
} from './locales.ts';
import { loadAllEnglish, type MessageCatalog } from './message-catalog.ts';
import { addPseudoLocale, createTranslationLibrary, namespace } from './translation-library.ts';
import { highlightUnlocalizedStrings } from './unlocalized-highlight.ts';

export type MessageKey = keyof Messages;
/** A message that needs no values. */
export type PlainMessageKey = {
  [K in MessageKey]: [Messages[K]] extends [never] ? K : never;
}[MessageKey];

/** What fills each `{{name}}` of a message. A numeric `count` also chooses its plural form. */
export type MessageValues = Readonly<Record<string, unknown>>;

/** The same, with each value that the message can't do without. */
export type ValuesOf<K extends MessageKey> = MessageValues & Readonly<Record<Messages[K], unknown>>;

/** False when the text, or one of several that a key may stand for, has nothing to fill in. */
export type NeedsValues<K extends MessageKey> = [Fixed<K>] extends [never] ? true : false;
type Fixed<K extends MessageKey> = K extends K
  ? [Messages[K]] extends [never]
    ? K
    : never
  : never;

export type Translate = <K extends MessageKey>(
  key: K,
  ...values: NeedsValues<K> extends true ? [values: ValuesOf<K>] : [values?: MessageValues]
) => string;

/** The texts of a moment: a new object comes whenever they change. */
export interface Translation {
  readonly language: string;
  readonly t: Translate;
}

const library = createTranslationLibrary();
const listeners = new Set<() => void>();
let translation = takeTranslation();
let choices = 0;

/** The texts of this process in the user's language. Works with and without a document. */
export const i18n = {
  /** The message in the current language, else in English. */
  t: lookUp as Translate,

  /** The same for a key that is put together while running. An unknown key answers itself. */
  unchecked: lookUp,

  exists(key: string): boolean {
    const isThere = library.exists(key);
    if (!isThere) void completeEnglish();
    return isThere;
  },

  get language(): string {
    return library.language;
  },

  /** Switches this process alone. A user's choice belongs into the account, which all follow. */
  async changeLanguage(code: string): Promise<void> {
    choices += 1;
    if (typeof document !== 'undefined') document.documentElement.lang = code;
    if (isPseudoLocale(code)) {
      await completeEnglish();
      addPseudoLocale(library);
    }
    await library.changeLanguage(code);
    highlightUnlocalizedStrings(isPseudoLocale(library.language));
    announceChange();
  },

  /** Rises with each change of the language: shows a slow lookup that it comes too late. */
  get choices(): number {
    return choices;
  },

  /** Adds texts of a language. They replace those that it has under the same keys. */
  addMessages(code: string, messages: MessageCatalog): void {
    library.addResourceBundle(code, namespace, messages, false, true);
    announceChange();
  },

  /** The message as it stands in the catalog, in its plural form but with its placeholders. */
  template: (key: string, values?: MessageValues): string =>
    lookUp(key, { ...values, skipInterpolation: true }),

  /** Fills the placeholders of a part of a message. */
  fill: (text: string, values: MessageValues): string =>
    library.services.interpolator.interpolate(text, values, library.language, values),

  getTranslation: (): Translation => translation,

  /** Calls back after each change of the texts. Answers with what ends that. */
  onChange(listener: () => void): () => void {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};

/** For everything but components: those take theirs from `useTranslation`. */
export const t = i18n.t;

setFailureTexts(t);

/** The current language, the pseudo-locale included. */
export function getLanguageCode(): SupportedLocale {
  return isSupportedLocale(i18n.language) ? i18n.language : 'en';
}

/** The locale for dates and numbers: a real one, also while untranslated texts are marked. */
export function getUiLocale(): UiLocale {
  const code = getLanguageCode();
  return isPseudoLocale(code) ? 'en' : code;
}

function lookUp(key: string, values?: MessageValues): string {
  const text = library.t(key, { ...values });
  if (text === key) void completeEnglish();
  return text;
}

let completion: Promise<void> | undefined;

/** Whoever follows the texts draws itself anew when they have come. */
function completeEnglish(): Promise<void> {
  completion ??= loadAllEnglish().then(announceChange, () => {
    completion = undefined;
  });
  return completion;
}

function announceChange(): void {
  translation = takeTranslation();
  for (const listener of listeners) listener();
}

/** A function of its own for each moment, so that what was computed with it is computed again. */
function takeTranslation(): Translation {
  return { language: library.language, t: (key, ...[values]) => lookUp(key, values) };
}
