/*
 * Finds the answer to one question by asking a fixed list of skills that work in English, and
 * wraps it in the user's language. answerQuestion first lets the feature that asks have its own
 * answer, then tries the question with and without pasted text. Each try goes through answerAsked,
 * which translates the question, calls findAnswer, and translates the result back. By default
 * findAnswer is answerWithin, which holds answerInEnglish to the chosen sources; the same function
 * also checks which follow-up questions are worth offering.
 */
import { create } from '@bufbuild/protobuf';
import { ConversationMessageProtoSchema } from '#schemas/conversation.ts';
import type { RequestContext } from '../request-context.ts';
import type { Answer, Question, Skill } from './answer.ts';
import { leaveOutEarlierFiles } from './earlier-files.ts';
import { skillsBySource } from './for-code/skills-by-source.ts';
import { intoEnglish } from './into-english.ts';
import { keepToSources, withEarlierSources } from './keep-to-sources.ts';
import { sayCard } from './languages/card-texts.ts';
import { languageOf } from './languages/language.ts';
import { isOwnText } from './languages/own-texts.ts';
import { fromEnglish } from './languages/translate.ts';
import { attachLinkedDocuments } from './linked-documents.ts';
import { offerApps, withoutConnecting } from './missing-apps.ts';
import { attachPastedText, withoutPastedSources } from './pasted-text.ts';
import { catchUp } from './skills/catch-up.ts';
import { compareDocuments } from './skills/compare-documents.ts';
import { describePerson } from './skills/describe-person.ts';
import { answerToolResults, operateFiles } from './skills/file-operations.ts';
import { findExperts } from './skills/find-experts.ts';
import { handToAgent } from './skills/hand-to-agent.ts';
import { narrowSearch } from './skills/narrow-search.ts';
import { proposeStacks } from './skills/propose-stacks.ts';
import { quoteDocuments } from './skills/quote-documents.ts';
import { answerAction, showCards } from './skills/show-cards.ts';
import { smallTalk } from './skills/small-talk.ts';
import { summarize } from './skills/summarize.ts';
import { tellBrief, withoutBrief } from './skills/tell-brief.ts';
import { tellMeetings } from './skills/tell-meetings.ts';
import { tellProject } from './skills/tell-project.ts';
import { tellSources } from './skills/tell-sources.ts';
import { tellState } from './skills/tell-state.ts';
import { tellTasks } from './skills/tell-tasks.ts';
import { tellWork } from './skills/tell-work.ts';
import { transcribe } from './skills/transcribe.ts';
import { writeDraft } from './skills/write-draft.ts';
import { writeReport } from './skills/write-report.ts';

/** Asked in this order: the first skill that takes the question answers it. */
const skills: readonly Skill[] = [
  answerAction,
  answerToolResults,
  narrowSearch,
  handToAgent,
  proposeStacks,
  compareDocuments,
  transcribe,
  summarize,
  operateFiles,
  writeReport,
  writeDraft,
  smallTalk,
  tellSources,
  tellMeetings,
  tellTasks,
  catchUp,
  findExperts,
  describePerson,
  tellProject,
  tellWork,
  showCards,
  tellState,
  quoteDocuments,
];

/** Answers in the language of the question, whoever finds the answer. */
export function answerQuestion(
  question: Question,
  context: RequestContext,
  findAnswer: typeof answerInEnglish = answerWithin,
): Answer {
  const asked = withoutConnecting(question);
  // An unknown source, or a function that returns nothing, leads on to the usual way. An answer
  // found here is returned as it is, without translation, offers of apps or a check of its
  // follow-ups.
  const forCode = skillsBySource.get(asked.source ?? '')?.(asked, context);
  if (forCode) return forCode;
  // Getting the same object back means that nothing was pasted, which the loop below tests by
  // identity. With pasted text there are two tries: one with the text as a source, one with the
  // shortened question alone. If both are refused, the untouched question is asked last.
  const withText = findAnswer === answerWithin ? attachPastedText(asked) : asked;
  // The text may only say why the user asks, or belong to the question.
  for (const attempt of withText === asked ? [] : [withText, { ...asked, text: withText.text }]) {
    const answer = answerAsked(attempt, context, findAnswer);
    if (!answer.isRefusal) return withoutPastedSources(answer);
  }
  return answerAsked(asked, context, findAnswer);
}

/**
 * Takes one version of the question from the user's language to English and its answer back again.
 * The skills and the check of the follow-ups see English only, so translation has to come last.
 */
function answerAsked(
  asked: Question,
  context: RequestContext,
  findAnswer: typeof answerInEnglish,
): Answer {
  // Agents run by what they were told once, and speak as their users do.
  const { text: said, rephrased } = asked.message;
  // A rephrased question may be in another language than the user's own words, so these decide
  // when there are both.
  const language = languageOf(rephrased ? said : asked.text, context.user.locale);
  const found = findAnswer({ ...asked, text: intoEnglish(asked.text), language }, context);
  // Tests the English wording that skills open with, before translation. A skill that words its
  // failure differently no longer gets the general refusal in its place.
  const isBeyond = /^I (?:found nothing|looked for)/.test(found.text) && isOwnText(asked.text);
  // Whoever writes offers only what changes the draft.
  const isForAll = findAnswer === answerWithin && found.agentId !== 'write';
  const answer = isBeyond
    ? beyondSamples
    : offerApps(
        { ...found, ...(isForAll && offerAnswered(found, asked, context)) },
        asked,
        context,
      );
  if (!language) return answer;
  // Only the text, the cards and the follow-ups are translated. Cited documents, tool calls and a
  // draft stay as they were found.
  return {
    ...answer,
    text: fromEnglish(answer.text, language),
    ...(answer.cards && { cards: answer.cards.map((card) => sayCard(card, language)) }),
    ...(answer.followUps && {
      followUps: answer.followUps.map((text) => fromEnglish(text, language)),
    }),
  };
}

/** Nobody is led to a question that has no answer, such as one for a calendar that isn't connected. */
function offerAnswered(
  { text, cited, followUps }: Answer,
  asked: Question,
  context: RequestContext,
): Pick<Answer, 'followUps'> {
  const value = { text, cited };
  const answer = create(ConversationMessageProtoSchema, {
    messageType: { case: 'assistantMessage', value },
  });
  // Puts the answer into the history, so that each follow-up is tried as if it were asked after
  // it.
  const history = [...asked.history, answer];
  // Each suggestion runs through the skills once in full. This calls answerWithin and not
  // answerAsked, which would check the follow-ups of follow-ups in turn.
  return {
    followUps: followUps?.filter(
      (question) => !answerWithin({ ...asked, text: question, history }, context).isRefusal,
    ),
  };
}

/** The application offers more than can be done without a language model. */
const beyondSamples: Answer = {
  isRefusal: true,
  text: 'That takes a language model, and the sample company has none. I can look up what your team has written, and write texts from it.',
  followUps: ['Summarize my week', 'What needs my attention today?', 'What can you do?'],
};

/** From nothing but the sources that the user has chosen. */
export function answerWithin(asked: Question, context: RequestContext): Answer {
  // The same widened question goes to both calls, so that the answer is held to the very sources
  // it was looked for in.
  const question = withEarlierSources(asked);
  return keepToSources(answerInEnglish(question, context), question, context);
}

export function answerInEnglish(asked: Question, context: RequestContext): Answer {
  // Comes before the skills, which then get the question without its brief.
  const aboutBrief = tellBrief(asked, context);
  if (aboutBrief) return aboutBrief;
  const question = attachLinkedDocuments(
    leaveOutEarlierFiles(withoutBrief(asked), context),
    context,
  );
  // Whoever begins to write gets a draft, whatever else the name of its template could mean.
  const isNewDraft = question.message.agentIds.includes('write') && !question.draft.trim();
  // With the agent "write" and an empty or blank draft, writeDraft is asked first and, if it
  // declines, again at its usual place. Once there is a draft, the usual order holds, so that a
  // question about it can reach the earlier skills.
  for (const skill of isNewDraft ? [writeDraft, ...skills] : skills) {
    const answer = skill(question, context);
    if (answer) return answer;
  }
  return { text: 'I have no answer to that.' };
}
