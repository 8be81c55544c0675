/*
 * Tells who a colleague is, what they lead and work on, and what they wrote last. The question is
 * cut down to its telling words, which must fit exactly one person's name and job title. Project
 * plans and the last message become the sources, in an order on which the numbers in the text
 * depend.
 */
import { Connections } from '../../apps/connections.ts';
import { people } from '../../workspace/people.ts';
import { projects } from '../../workspace/projects.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Skill } from '../answer.ts';
import { cite } from '../find-passages.ts';
import { toDocumentInfo } from '../given-documents.ts';
import { tellDay } from '../tell-time.ts';
import { wordsOf } from '../words.ts';

const asksForPerson =
  /\b(?:who(?:[’']s| is)|contact|reach|what (?:does|is) .+ (?:do|doing|work(?:ing)? on)|tell me about)\b/i;

/** Somebody of the company, when the question fits only one. */
export const describePerson: Skill = ({ text, message, timeZone }, context) => {
  // Counting colleagues comes first, since such a question names nobody.
  if (/\bhow many (?:people|colleagues)\b.*\b(?:here|company|team|have)\b/i.test(text)) {
    return { text: `${people.length} people work at ${context.team.name}.` };
  }
  if (!asksForPerson.test(text) || message.attachments.length > 0) return undefined;
  const words = [...wordsOf(text)].filter((word) => !workWords.has(word));
  const found = people.filter(({ name, jobTitle }) => {
    const told = wordsOf(`${name} ${jobTitle}`);
    // `every` is true for an empty list, so without the check of the length a question with no
    // words left would fit everybody.
    return words.length > 0 && words.every((word) => told.has(word));
  });
  const [person] = found;
  if (!person || found.length > 1) return undefined;
  const { name, jobTitle, email } = person;
  const workspace = new Workspace(context.store);
  const led = projects.filter(({ lead }) => lead === name);
  const joined = projects.filter(({ members }) => members.includes(name));
  const plans = [...led, ...joined].flatMap(
    ({ channel }) => workspace.find(`${channel}-plan`) ?? [],
  );
  const filters = [{ filter: { '.tag': 'person_filter', email } }];
  const last = workspace
    .list({ filters, apps: new Connections(context).searchableTypes(), limit: 100 })
    .find(({ kind }) => kind === 'message');
  // The message goes last, so `cited.length` is its number.
  const documents = [...plans, ...(last ? [last] : [])].map((item) => ({
    document: toDocumentInfo(item, context),
    text: '',
  }));
  const { cited } = cite(documents);
  // Numbers go by place: after two led projects, the first joined one gets 3. This needs a plan
  // for each project and sources that keep their order.
  const list = (from: typeof projects, first: number) =>
    from.map((project, place) => `${project.name} [${first + place + 1}]`).join(', ');
  return {
    text: [
      `**${name}**, ${jobTitle}`,
      ...(led.length > 0 ? [`Leads ${list(led, 0)}`] : []),
      ...(joined.length > 0 ? [`Works on ${list(joined, led.length)}`] : []),
      ...(last
        ? [`Last message ${tellDay(last.updatedAt, timeZone)}: “${last.body}” [${cited.length}]`]
        : []),
      ...(email === context.user.email ? [] : [`You can write to ${email}.`]),
    ].join('\n\n'),
    cited,
    followUps: [
      `What did ${name.split(' ')[0]} say this week?`,
      ...(email === context.user.email ? [] : [`Write an e-mail to ${name}`]),
    ],
  };
};

/**
 * Words that belong to asking, not to the person. They would fit no name and rule everybody out.
 */
const workWords = wordsOf('company contact reach working works');
