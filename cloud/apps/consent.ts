import { randomBytes } from 'node:crypto';
import { CloudError } from '../cloud-error.ts';
import type { PageHandler } from '../cloud-part.ts';
import type { CloudUser } from '../sample-team.ts';
import { escapeHtml, htmlPage } from '../server/html-page.ts';
import { type PageLanguage, pageLanguage } from '../server/page-language.ts';
import type { Store } from '../store/store.ts';
import { appCatalogue, connectorIdOf } from './app-catalogue.ts';
import { Connections } from './connections.ts';

interface Consent {
  accountId: string;
  types: readonly string[];
  /** Where the user goes then; only the maker's own pages and those of this machine. */
  completionUrl?: string;
  /** A connection that is connected again. */
  reauthorizes?: string;
  name?: string;
  /** Several apps of one maker. */
  isSuite?: boolean;
  /** Whether the user's browser can open the application that has asked. */
  opensByLink?: boolean;
  /** The user has allowed it. The page to which they go connects the app, or finds a reason not to. */
  isToComplete?: boolean;
  /** Set once the user has decided. */
  connections?: readonly { connection_id: string; connector_id: string }[];
}

/** Questions whether Vesk may read an app, each with an address that only its asker gets. */
export class Consents {
  readonly #records;
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
    this.#records = store.records<Consent>('consent');
  }

  open(consent: Consent): string {
    const id = randomBytes(24).toString('base64url');
    this.#records.put(id, consent);
    return id;
  }

  find(id: string): Consent | undefined {
    return this.#records.get(id)?.value;
  }

  decide(id: string, consent: Consent): void {
    this.#records.put(id, consent);
  }

  /** What comes of what the user has decided. Can be asked once. */
  complete(id: string, user: CloudUser): NonNullable<Consent['connections']> {
    const consent = this.find(id);
    if (!consent?.connections || consent.accountId !== user.accountId) {
      throw new CloudError('unknown_request');
    }
    this.#records.delete(id);
    return consent.isToComplete ? connect(consent, user, this.#store) : consent.connections;
  }
}

/**
 * The page on which an app asks its user, and their answer.
 *
 * @param startSession answers a cookie: the page on which it goes on is the user's own.
 */
export const answerConsent =
  (startSession: (accountId: string) => string): PageHandler =>
  async (request, context) => {
    const { store, accounts } = context;
    const { pathname } = new URL(request.url);
    const id = pathname.slice('/connect/'.length);
    const consents = new Consents(store);
    const consent = consents.find(id);
    const user = consent && accounts.find(consent.accountId);
    if (!consent || !user) return gonePage();
    const apps = consent.types.map((type) => appCatalogue[type]);
    const language = pageLanguage(user.locale);
    const names = consent.name ?? apps.map((app) => app?.displayName ?? 'this app').join(', ');
    if (consent.connections) {
      return consent.isSuite
        ? closingPage(names, consent.connections, language, consent.opensByLink)
        : gonePage();
    }
    const needsAdmin =
      !user.isTeamAdmin && apps.some((app) => app?.answer === 'needs_administrator');
    if (request.method !== 'POST') {
      return needsAdmin ? adminPage(names, language) : questionPage(names, user, language);
    }
    const form = new URLSearchParams(await request.text());
    const isRefused = needsAdmin || apps.some((app) => app?.answer === 'refused');
    const isAllowed = form.get('decision') === 'allow' && !isRefused;
    const completion = completionAddress(consent, id, context.origin);
    const connections = isAllowed && !completion ? connect(consent, user, store) : [];
    consents.decide(id, {
      ...consent,
      connections,
      isToComplete: isAllowed && completion !== undefined,
    });
    // Browsers stay on the page from which they open an application: it may have nothing left to decide.
    const end = consent.isSuite ? `${context.origin}/connect/${id}` : deepLinkTo(connections[0]);
    const location = completion ?? end;
    const cookie = startSession(consent.accountId);
    return new Response(null, { status: 303, headers: { location, 'set-cookie': cookie } });
  };

function connect({ types, reauthorizes, name }: Consent, user: CloudUser, store: Store) {
  const own = new Connections({ store, user });
  const old = reauthorizes && own.find(reauthorizes) ? reauthorizes : undefined;
  return types.map((type) => ({
    connection_id: own.add(type, { id: old, name }),
    connector_id: connectorIdOf(type),
  }));
}

/** The page that completes the connection. Without one, the browser goes straight back to the application. */
function completionAddress(
  { completionUrl, isSuite }: Consent,
  id: string,
  origin: string,
): string | undefined {
  if (isSuite || !completionUrl || !isOwnPage(completionUrl, origin)) return undefined;
  const address = new URL(completionUrl);
  address.searchParams.set('request_id', id);
  return address.href;
}

/** Opens the application, which waits for these ids. Both are empty when nothing was connected. */
export function deepLinkTo({ connector_id = '', connection_id = '' } = {}): string {
  return `vesk://connector-oauth-complete?${new URLSearchParams({ connector_id, connection_id })}`;
}

/** Whether an address is one of this cloud, of the maker, or of a program on this machine. */
function isOwnPage(url: string, cloud: string): boolean {
  if (!URL.canParse(url)) return false;
  const { protocol, hostname, origin } = new URL(url);
  if (origin === cloud) return true;
  if (protocol === 'http:') return hostname === '127.0.0.1' || hostname === 'localhost';
  return protocol === 'https:' && /(^|\.)havlund\.example$/.test(hostname);
}

function questionPage(names: string, { email }: CloudUser, { say, code }: PageLanguage): Response {
  const app = escapeHtml(names);
  return htmlPage(
    say(`Connect ${app}`),
    `<form method="post">
      <h1>${say(`Vesk wants to read ${app}`)}</h1>
      <p>${say(`It will find what ${escapeHtml(email)} can see there.`)}</p>
      <div class="decision">
        <button name="decision" value="allow" class="primary">${say('Allow')}</button>
        <button name="decision" value="deny">${say("Don't allow")}</button>
      </div>
    </form>`,
    '',
    200,
    code,
  );
}

function adminPage(names: string, { say, code }: PageLanguage): Response {
  const app = escapeHtml(names);
  return htmlPage(
    say(`Connect ${app}`),
    `<h1>${say(`${app} needs an administrator`)}</h1>
    <p>${say('Ask an administrator of your team to allow Vesk there. Then connect it again.')}</p>`,
    '',
    200,
    code,
  );
}

/** Opens the application if it can, and stays behind in the browser. */
function closingPage(
  names: string,
  connections: NonNullable<Consent['connections']>,
  { say, code }: PageLanguage,
  opensByLink = true,
): Response {
  const apps = escapeHtml(names);
  const [title = '', text = ''] = (
    connections.length > 0
      ? [`${apps} are connected`, 'You can close this page and go on in Vesk.']
      : ['Nothing was connected', `You can connect ${apps} from Vesk at any time.`]
  ).map(say);
  if (!opensByLink) return htmlPage(title, `<h1>${title}</h1><p>${text}</p>`, '', 200, code);
  const link = escapeHtml(deepLinkTo(connections[0]));
  return htmlPage(
    title,
    `<h1>${title}</h1><p>${text}</p><p><a href="${link}">${say('Open Vesk')}</a></p>`,
    "location.assign(document.querySelector('a').href)",
    200,
    code,
  );
}

function gonePage(): Response {
  return htmlPage(
    'Nothing to decide',
    '<h1>Nothing to decide here</h1><p>Connect the app again from Vesk.</p>',
    '',
    404,
  );
}
