import type { CloudPart } from '../cloud-part.ts';
import { escapeHtml, htmlPage } from '../server/html-page.ts';
import type { Store } from '../store/store.ts';

interface Mail {
  to: string;
  subject: string;
  text: string;
  link: { address: string; label: string };
}

export function sendMail(store: Store, mail: Mail): void {
  store.records<Mail>('mail').put(crypto.randomUUID(), mail);
}

/** Sends no e-mail: what would have gone out can be read at "/mail". */
export const mailbox: CloudPart = {
  routes: {
    veskGrowthSendDesktopHandoffEmail: (_, { store, user }) => {
      sendMail(store, {
        to: user.email,
        subject: 'Pick up where you left off',
        text: 'Open this link on your computer to go on with Vesk there.',
        link: { address: 'vesk://?from=onboardingFinished', label: 'Open Vesk' },
      });
      return {};
    },
  },

  pages: {
    '/mail': (_, { store }) => {
      const mails = store.records<Mail>('mail').list().reverse();
      const articles = mails.map(
        ({ value: { to, subject, text, link } }) => `<section>
          <h2>${escapeHtml(subject)}</h2>
          <p>To ${escapeHtml(to)}</p>
          <p>${escapeHtml(text)}</p>
          <p><a href="${escapeHtml(link.address)}">${escapeHtml(link.label)}</a></p>
        </section>`,
      );
      const content = articles.join('') || '<p>Nothing has been sent.</p>';
      return htmlPage('E-mails', `<h1>E-mails</h1>${content}`);
    },
  },
};
