/*
 * Draws the pages of the sign-in as HTML: one to choose a person and allow or deny, and one that
 * says why a request was refused. Names and other data pass through escapeHtml on their way into
 * the markup. After the form is sent, a script hides it and shows a closing note, since a redirect
 * that opens a program leaves the page standing.
 */
import { type CloudTeam, type CloudUser, fullNameOf } from '../sample-team.ts';
import { escapeHtml, htmlPage } from '../server/html-page.ts';
import type { PageLanguage } from '../server/page-language.ts';

/** The user picks who they are, and whether the application may act for them. */
export function authorizationPage(
  applicationName: string,
  users: readonly CloudUser[],
  team: CloudTeam,
  { say, code }: PageLanguage,
): Response {
  // Escaped once here, as the name goes into several sentences below as markup; escaping it again
  // would show the entities.
  const name = escapeHtml(applicationName);
  // An empty address loads this page again with its whole query, so the request starts over.
  const again = `<a href="">${say('try again')}</a>`;
  return htmlPage(
    say(`Sign in to ${name}`),
    `<form method="post">
      <h1>${say(`Sign in to ${name}`)}</h1>
      <fieldset>
        <legend>${say(`Choose someone from ${escapeHtml(team.name)}`)}</legend>
        ${peopleToChoose(users)}
      </fieldset>
      <p>${say(`${name} will see and change what this person can: messages, files, events and settings.`)}</p>
      <div class="decision">
        <button name="decision" value="allow" class="primary">${say('Allow')}</button>
        <button name="decision" value="deny">${say("Don't allow")}</button>
      </div>
    </form>
    <section class="decided" tabindex="-1" hidden>
      <h1>${say(`Back to ${name}`)}</h1>
      <p>${say(`You can close this page. If ${name} didn't open, ${again}.`)}</p>
    </section>`,
    // The browser stays here when the answer opens a program.
    `const form = document.querySelector('form');
    const decided = document.querySelector('.decided');
    form.addEventListener('submit', () => setTimeout(() => {
      form.hidden = true;
      decided.hidden = false;
      decided.focus();
    }, 400));`,
    200,
    code,
  );
}

/**
 * Takes the reason as plain text and escapes it here, so callers pass names as they are.
 */
export function refusalPage(reason: string): Response {
  return htmlPage(
    "That didn't work",
    `<h1>That didn't work</h1>
    <p>${escapeHtml(reason)}</p>
    <p>Close this page and sign in again from the application.</p>`,
    '',
    400,
  );
}

/** Fields of a form, which sends the one that is chosen as "account". */
export function peopleToChoose(users: readonly CloudUser[]): string {
  // The first person is chosen from the start, so the form has an account even if the user only
  // presses a button. With no users this is an empty string.
  return users.map((user, index) => userChoice(user, index === 0)).join('');
}

function userChoice(user: CloudUser, isChecked: boolean): string {
  // An empty name adds nothing here, so someone with only one name gets a single initial.
  const initials = user.givenName.charAt(0) + user.surname.charAt(0);
  return `<label>
    <input type="radio" name="account" value="${escapeHtml(user.accountId)}"${isChecked ? ' checked autofocus' : ''}>
    <span class="picture" aria-hidden="true">${escapeHtml(initials)}</span>
    <span class="person">
      <strong>${escapeHtml(fullNameOf(user))}</strong>
      <small>${escapeHtml(user.jobTitle)}</small>
    </span>
    <small lang="${escapeHtml(user.locale)}">${escapeHtml(languageName(user.locale))}</small>
  </label>`;
}

/** The name of a language in the language itself. */
function languageName(locale: string): string {
  // "de" gives "Deutsch", because the locale serves both as the language to write in and as the
  // one to name. A malformed locale throws a RangeError rather than reaching the fallback.
  return new Intl.DisplayNames(locale, { type: 'language' }).of(locale) ?? locale;
}
