/*
 * Lists the issues found under the user's e-mail address that aren't done, in the apps that the
 * connections make searchable. Without any it says so and adds what askForOwnApps gives for Jira.
 */
import { Connections } from '../../apps/connections.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Skill } from '../answer.ts';
import { cite } from '../find-passages.ts';
import { toDocumentInfo } from '../given-documents.ts';
import { askForOwnApps } from '../missing-apps.ts';

const asksForTasks =
  /\bmy (?:open |next )?(?:tasks?|issues?|to-?dos?)\b|\bwhat (?:should|do) i (?:have to |need to )?(?:do|work on)\b|\bdid i promise\b/i;

/** The issues that the user takes care of. */
export const tellTasks: Skill = ({ text, message }, context) => {
  if (!asksForTasks.test(text) || message.attachments.length > 0) return undefined;
  const { email, givenName } = context.user;
  const filters = [{ filter: { '.tag': 'person_filter', email } }];
  const apps = new Connections(context).searchableTypes();
  // The limit applies before the filter, so documents and finished issues count towards the 500
  // too.
  const tasks = new Workspace(context.store)
    .list({ filters, apps, limit: 500 })
    .filter(({ kind, status }) => kind === 'issue' && status !== 'Done');
  if (tasks.length === 0) {
    const followUps = ['What comes next in my projects?', 'When is my next meeting?'];
    const text = `You have no open tasks, ${givenName}.`;
    // The follow-ups stand after the spread, so they win over any that it brings.
    return { text, ...askForOwnApps(['jira'], context), followUps };
  }
  const passages = tasks.map((item) => ({ document: toDocumentInfo(item, context), text: '' }));
  const { cited } = cite(passages);
  // The first word of a title is cut off: “AB-12 Fix the login” becomes “Fix the login”. The
  // number is the place in the list, which counts on cite keeping the order of the tasks.
  const lines = tasks.map(
    ({ title, status, project }, place) =>
      `- ${title.replace(/^\S+ /, '')} (${project}, ${status?.toLowerCase()}) [${place + 1}]`,
  );
  const count = tasks.length === 1 ? 'one open task' : `${tasks.length} open tasks`;
  return {
    text: `You have ${count}:\n\n${lines.join('\n')}`,
    cited,
    followUps: ['When is my next meeting?', 'What did I miss since yesterday?'],
  };
};
