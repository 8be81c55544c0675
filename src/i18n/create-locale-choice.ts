import type { Observable } from 'rxjs';
import { i18n } from './i18n.ts';
import { isSupportedLocale, type SupportedLocale, toLocaleTag } from './locales.ts';
import { localeBundles, type MessageCatalog } from './message-catalog.ts';
import { browserLocale, embeddedPageLocale, type PageSurroundings } from './page-locale.ts';

/** What the choice of a language depends on. */
export interface LocaleSources {
  /** The developers' setting, now and after each change. */
  overrides: () => Observable<{ devLocaleOverride?: string }>;
  /** Emits when somebody signs in or out or changes the account. */
  accounts: () => Observable<unknown>;
  currentAccount: () => Promise<{ locale?: string } | undefined>;
  page: () => PageSurroundings | undefined;
  logError: (message: string, error: unknown) => void;
}

/** Each loads a language's texts, as `import()` gives them. */
export type TranslationBundles = Readonly<
  Record<string, () => Promise<{ default: MessageCatalog }>>
>;

/**
 * Keeps the language of a process in step with the user's choice: the account's locale, unless
 * the page that embeds us or the developers' override asks for another one.
 */
export function createLocaleChoice(sources: LocaleSources) {
  /** The last value of the setting `devLocaleOverride`. */
  let override = '';
  let latestRun = 0;
  let offered: TranslationBundles = {};
  const loaded = new Map<string, Promise<void>>();

  /**
   * Offers the other languages beside English, then follows the user's choice for as long as the
   * process lives. Call it once.
   */
  async function loadTranslationBundles(
    bundles: TranslationBundles = localeBundles(),
  ): Promise<void> {
    offered = bundles;
    followOverride();
    followAccount();
  }

  /** Resolves too when they can't be loaded: English stands in. */
  function loadTexts(code: string): Promise<void> {
    const bundle = offered[code];
    if (!bundle) return Promise.resolve();
    const loading = loaded.get(code) ?? addTexts(code, bundle);
    loaded.set(code, loading);
    return loading;
  }

  async function addTexts(code: string, bundle: TranslationBundles[string]): Promise<void> {
    try {
      i18n.addMessages(code, (await bundle()).default);
    } catch (error) {
      sources.logError('Failed to load translations', error);
    }
  }

  function followOverride(): void {
    const failed = (error: unknown) =>
      sources.logError('Failed to reconfigure locale after devLocaleOverride change', error);
    sources.overrides().subscribe({
      next: ({ devLocaleOverride = override }) => {
        if (devLocaleOverride === override) return;
        override = devLocaleOverride;
        resolveLocale().catch(failed);
      },
      error: failed,
    });
  }

  function followAccount(): void {
    const failed = (error: unknown) =>
      sources.logError('Failed to load locale from settings or account', error);
    sources.accounts().subscribe({ next: () => void resolveLocale().catch(failed), error: failed });
  }

  /** Chooses the language anew and switches to it, unless somebody chose while this took time. */
  async function resolveLocale(): Promise<void> {
    latestRun += 1;
    const run = latestRun;
    const choices = i18n.choices;
    const code = await chooseLocale();
    if (code) await loadTexts(code);
    if (code && run === latestRun && choices === i18n.choices) await i18n.changeLanguage(code);
  }

  async function chooseLocale(): Promise<SupportedLocale | undefined> {
    const page = sources.page();
    const embedded = page && embeddedPageLocale(page);
    if (embedded) return embedded;
    if (isSupportedLocale(override)) return override;
    const account = await sources.currentAccount();
    if (!account) return page && browserLocale(page);
    // While somebody is signed in, the browser's languages don't count.
    const own = toLocaleTag(account.locale ?? '');
    return isSupportedLocale(own) ? own : 'en';
  }

  /** What the language picker shows as chosen. */
  async function getLocaleSetting(): Promise<string> {
    return override || (await sources.currentAccount())?.locale || 'en';
  }

  return { loadTranslationBundles, resolveLocale, getLocaleSetting };
}
