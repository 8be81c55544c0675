import { randomBytes } from 'node:crypto';
import type { CloudTeam, CloudUser } from '../sample-team.ts';
import { pageStyle } from './page-style.ts';

/** The user picks who they are, and whether the application may act for them. */
export function authorizationPage(
  applicationName: string,
  users: readonly CloudUser[],
  team: CloudTeam,
): Response {
  const name = escapeHtml(applicationName);
  const choices = users.map((user, index) => userChoice(user, index === 0)).join('');
  return page(
    `Sign in to ${name}`,
    `<form method="post">
      <h1>Sign in to ${name}</h1>
      <fieldset>
        <legend>Choose someone from ${escapeHtml(team.name)}</legend>
        ${choices}
      </fieldset>
      <p>${name} will see and change what this person can: messages, files, events and settings.</p>
      <div class="decision">
        <button name="decision" value="allow" class="primary">Allow</button>
        <button name="decision" value="deny">Don't allow</button>
      </div>
    </form>
    <section class="decided" tabindex="-1" hidden>
      <h1>Back to ${name}</h1>
      <p>You can close this page. If ${name} didn't open, <a href="">try again</a>.</p>
    </section>`,
    // The browser stays here when the answer opens a program.
    `const form = document.querySelector('form');
    const decided = document.querySelector('.decided');
    form.addEventListener('submit', () => setTimeout(() => {
      form.hidden = true;
      decided.hidden = false;
      decided.focus();
    }, 400));`,
  );
}

export function refusalPage(reason: string): Response {
  return page(
    "That didn't work",
    `<h1>That didn't work</h1>
    <p>${escapeHtml(reason)}</p>
    <p>Close this page and sign in again from the application.</p>`,
    '',
    400,
  );
}

function userChoice(user: CloudUser, isChecked: boolean): string {
  const initials = user.givenName.charAt(0) + user.surname.charAt(0);
  return `<label>
    <input type="radio" name="account" value="${escapeHtml(user.accountId)}"${isChecked ? ' checked autofocus' : ''}>
    <span class="picture" aria-hidden="true">${escapeHtml(initials)}</span>
    <span class="person">
      <strong>${escapeHtml(`${user.givenName} ${user.surname}`)}</strong>
      <small>${escapeHtml(user.jobTitle)}</small>
    </span>
    <small lang="${escapeHtml(user.locale)}">${escapeHtml(languageName(user.locale))}</small>
  </label>`;
}

/** In the language itself. */
function languageName(locale: string): string {
  return new Intl.DisplayNames(locale, { type: 'language' }).of(locale) ?? locale;
}

function page(title: string, content: string, script: string, status = 200): Response {
  const nonce = randomBytes(16).toString('base64');
  const html = `<!doctype html>
<html lang="en">
<head>
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <title>${title}</title>
  <style nonce="${nonce}">${pageStyle}</style>
</head>
<body>
  <main>${content}</main>
  <script nonce="${nonce}">${script}</script>
</body>
</html>`;
  return new Response(html, {
    status,
    headers: {
      'content-type': 'text/html; charset=utf-8',
      'cache-control': 'no-store',
      // Another page could otherwise show this one invisibly and catch the click on "Allow".
      'content-security-policy': `default-src 'none'; style-src 'nonce-${nonce}'; script-src 'nonce-${nonce}'; frame-ancestors 'none'`,
    },
  });
}

function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
}
