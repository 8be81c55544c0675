/*
 * Renders messages in a real page and follows them through changes of language: elements in place
 * of tags, redrawing, the locale an embedded page picks, and the marking of text that isn't from
 * the catalog. All tests share one `i18n` and one document, so English comes back after each.
 */
import { memo } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { createLocaleChoice } from './create-locale-choice.ts';
import { i18n } from './i18n.ts';
import { localeBundles } from './message-catalog.ts';
import { pageSurroundings } from './page-locale.ts';
import { TranslatedText } from './translated-text.tsx';
import { useTranslation } from './use-translation.ts';

const patient = { timeout: 20_000 };

afterEach(() => i18n.changeLanguage('en'));

test('puts elements in the place of tags, and shows values as they are', async () => {
  const screen = await render(
    <p>
      <TranslatedText
        i18nKey="stack_request_access_message"
        values={{ email: '<bold>& "me"</bold>' }}
        components={{ bold: <b className="mine" /> }}
      />
      <TranslatedText i18nKey="feedback_modal_contact_blurb" components={[<i key="support" />]} />
    </p>,
  );
  const [bold] = screen.container.querySelectorAll('b.mine');
  expect(bold?.textContent).toBe('<bold>& "me"</bold>');
  // The `<bold>` inside the value made no second element, because the message is split at its tags
  // before the values are filled in.
  expect(screen.container.querySelectorAll('b')).toHaveLength(1);
  // A list of components is looked up by position, so the only element here takes the tag `<0>`.
  expect(screen.container.querySelector('i')?.textContent).toBe('support');
});

test('texts on screen follow the language and its texts', async () => {
  const screen = await render(<Label />);
  expect(screen.container.textContent).toBe('Account, Add to Vesk');
  await i18n.changeLanguage('ja');
  // These texts arrive after the switch to Japanese, so `Label` has to draw itself again for added
  // messages as well as for a new language.
  i18n.addMessages('ja', { account: 'アカウント', add_to_vesk: '<bold>Vesk</bold> に追加' });
  await expect.poll(() => screen.container.textContent, patient).toBe('アカウント, Vesk に追加');
});

test('pages can load every language', async () => {
  const catalogs = await Promise.all(Object.values(localeBundles()).map((load) => load()));
  expect(catalogs.map(({ default: texts }) => texts.account)).toEqual([
    'Account',
    'Compte',
    'アカウント',
  ]);
});

test('an embedded page speaks the language that its address asks for', async () => {
  const address = window.location.href;
  // Tests run in a frame, as embedded pages do.
  window.history.replaceState(null, '', '/EMBED/chat?locale=fr_CA');
  const choice = createLocaleChoice({
    overrides: vi.fn(),
    accounts: vi.fn(),
    // While the page is embedded, `fr_CA` in the address wins over this account's `ja`. Once the
    // old address is back, the same call yields `ja`.
    currentAccount: async () => ({ locale: 'ja' }),
    page: pageSurroundings,
    logError: vi.fn(),
  });
  await choice.resolveLocale();
  window.history.replaceState(null, '', address);
  expect(document.documentElement.lang).toBe('fr-CA');
  await choice.resolveLocale();
  expect(document.documentElement.lang).toBe('ja');
});

test('the pseudo-locale marks the texts that are not from the catalog', async () => {
  const screen = await render(<Page />);
  const marked = () =>
    [...screen.container.querySelectorAll('.unlocalizedStringDebug')].map((element) => element.id);
  await i18n.changeLanguage('debugMissingStrings');
  // Only an element's own words count: the paragraph around `inner` has none. "Save 3 items"
  // escapes because digits match the emoji pattern. Polling is needed as the page is searched once
  // a second.
  await expect.poll(marked, patient).toEqual(['typed', 'inner']);
  await i18n.changeLanguage('en');
  // Switching off takes the class away at once, so nothing is polled here.
  expect(marked()).toEqual([]);
});

/**
 * It has no props and is memoized, so a new text on screen proves that its own subscription redrew
 * it, not its parent.
 */
const Label = memo(function Label() {
  const { t } = useTranslation();
  return (
    <p>
      {t('account')}, <TranslatedText i18nKey="add_to_vesk" components={{ bold: <b /> }} />
    </p>
  );
});

function Page() {
  const { t } = useTranslation();
  return (
    <main>
      <p>{t('account')}</p>
      <p>
        <TranslatedText i18nKey="add_to_vesk" components={{ bold: <b /> }} />
      </p>
      <p id="typed">Save</p>
      <p>Save 3 items</p>
      <p>
        <i id="inner">Inside</i>
      </p>
    </main>
  );
}
