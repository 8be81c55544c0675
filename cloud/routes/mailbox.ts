/*
 * Keeps mails as records instead of delivering them, and shows them on a page. A mail is
 * translated once, when `sendMail` stores it, whereas the words of the page around it follow the
 * reader's browser, so one page can mix languages.
 */
import type { CloudPart } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { escapeHtml, htmlPage } from '../server/html-page.ts';
import { pageLanguage } from '../server/page-language.ts';

/**
 * On the way into `sendMail` the texts are still to be translated; in the store they already are.
 */
interface Mail {
  to: string;
  subject: string;
  text: string;
  link: { address: string; label: string };
}

/** Says it in the language of who gets it. Of strangers, only that of the sender is known. */
export function sendMail(
  { store, accounts, user }: Pick<RequestContext, 'store' | 'accounts' | 'user'>,
  { to, subject, text, link }: Mail,
): void {
  const { say } = pageLanguage((accounts.findByEmail(to) ?? user).locale);
  // A random key for each mail keeps two equal ones apart.
  store.records<Mail>('mail').put(crypto.randomUUID(), {
    to,
    subject: say(subject),
    text: say(text),
    link: { ...link, label: say(link.label) },
  });
}

/** Sends no e-mail: what would have gone out can be read at "/mail". */
export const mailbox: CloudPart = {
  routes: {
    veskGrowthSendDesktopHandoffEmail: (_, context) => {
      sendMail(context, {
        to: context.user.email,
        subject: 'Pick up where you left off',
        text: 'Open this link on your computer to go on with Vesk there.',
        link: { address: 'vesk://?from=onboardingFinished', label: 'Open Vesk' },
      });
      return {};
    },
  },

  pages: {
    '/mail': ({ headers }, { store }) => {
      const { code, say } = pageLanguage(headers.get('accept-language') ?? '');
      // Reversed, so that what the store lists last comes first.
      const mails = store.records<Mail>('mail').list().reverse();
      // Texts and addresses are escaped where they enter the page, because they are stored as
      // plain text.
      const articles = mails.map(
        ({ value: { to, subject, text, link } }) => `<section>
          <h2>${escapeHtml(subject)}</h2>
          <p>${escapeHtml(say(`To ${to}`))}</p>
          <p>${escapeHtml(text)}</p>
          <p><a href="${escapeHtml(link.address)}">${escapeHtml(link.label)}</a></p>
        </section>`,
      );
      const content = articles.join('') || `<p>${say('Nothing has been sent.')}</p>`;
      const title = say('E-mails');
      return htmlPage(title, `<h1>${title}</h1>${content}`, '', 200, code);
    },
  },
};
