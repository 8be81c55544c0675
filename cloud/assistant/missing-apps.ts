/*
 * Works out which apps a user would have to connect for an answer, and carries that through the
 * conversation. The first two functions name the missing apps in an answer; offerApps then turns
 * those into cards, or asks for patience while one of them is read for the first time. Once the
 * application reports a new connection, withoutConnecting puts the question that led there back in
 * place of the report.
 */
import { appCatalogue, workApps } from '../apps/app-catalogue.ts';
import { Connections } from '../apps/connections.ts';
import type { RequestContext } from '../request-context.ts';
import type { WorkApp } from '../workspace/generate-items.ts';
import type { Answer, Question } from './answer.ts';
import { canDraw, toCard } from './skills/show-cards.ts';

/** Whoever has connected everything knows that nothing is there. */
export function askForApps(context: RequestContext): Answer | undefined {
  const connected = new Connections(context).searchableTypes();
  const missing = Object.keys(workApps).filter((type) => !connected.includes(type));
  if (missing.length === 0) return undefined;
  // These three go first: if slack and gmail are both missing, only slack is offered. The whole
  // list is used when none of the three is missing.
  const talked = missing.filter((type) => ['slack', 'notion', 'jira'].includes(type));
  return {
    text: 'Your team writes about that in apps that you haven’t connected. Connect them, and I can tell you.',
    isRefusal: true,
    missingApps: talked.length > 0 ? talked : missing,
    followUps: ['What decisions were made in the last few days?', 'What can you do?'],
  };
}

/** Nobody is told that nothing waits for them by an assistant that can't see what does. */
export function askForOwnApps(
  types: readonly WorkApp[],
  context: RequestContext,
): Pick<Answer, 'text' | 'missingApps'> | undefined {
  const connected = new Connections(context).searchableTypes();
  const missing = types.filter((type) => !connected.includes(type));
  const [first, ...others] = missing;
  if (!first) return undefined;
  // Read only when exactly one app is missing; with two or more, the text names both e-mails and
  // tasks.
  const lacks = first === 'jira' ? 'tasks' : 'e-mails';
  return {
    text:
      others.length > 0
        ? 'I see nothing for you yet. Your e-mails and tasks are in apps that you haven’t connected. Connect them, and I can tell you.'
        : `I see nothing for you yet. Your ${lacks} are in an app that you haven’t connected. Connect it, and I can tell you.`,
    missingApps: missing,
  };
}

/** Whoever isn't answered for want of an app can connect it right there. */
export function offerApps(answer: Answer, question: Question, context: RequestContext): Answer {
  const { missingApps = [] } = answer;
  if (missingApps.length === 0) return answer;
  const connections = new Connections(context);
  // One app in its first sync is enough to replace the whole answer, and the question comes back
  // as the follow-up.
  if (missingApps.some((type) => connections.isFirstSync(type))) {
    return {
      text: 'I am reading what you have just connected. Ask me again in a few seconds.',
      isRefusal: true,
      followUps: [question.text],
    };
  }
  if (!canDraw(question, 'connectorCard')) return answer;
  const cards = missingApps.map((connectorId) => {
    const name = appCatalogue[connectorId]?.displayName ?? connectorId;
    return toCard({ case: 'connectorCard', value: { connectorId } }, name);
  });
  return { ...answer, cards };
}

/** The application tells of an app that was connected from an answer: its user still waits for another one. */
export function withoutConnecting(question: Question): Question {
  if (!saysConnected.test(question.text)) return question;
  // Earlier reports are skipped as well, so after two of them in a row the question before both is
  // still found.
  const asked = question.history.flatMap(({ messageType }) =>
    messageType.case === 'userMessage' && !saysConnected.test(messageType.value.text)
      ? messageType.value.text
      : [],
  );
  return { ...question, text: asked.at(-1) ?? 'What can you do?' };
}

/**
 * The whole text has to be such a report, with a name before it; a question that merely contains
 * the words stays as it is.
 */
const saysConnected = /^.+(?: is now connected| est maintenant connecté| を接続しました)$/;
