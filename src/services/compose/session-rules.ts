import { randomUUID } from 'node:crypto';
import { deepEqual } from 'fast-equals';
import { getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { findMarkdownDraft, isMarkdownDraft } from '#chat-model/markdown-draft.ts';
import { joinTexts } from '#runtime/text/merge-lines.ts';
import type { ComposeSession, OtherText, SessionEdits } from '#services/assist-data/records.ts';
import type { Kept, RecordRules } from '#services/assist-data/synced-records.ts';
import { withoutRepeated } from './other-texts.ts';

/** Milliseconds after a change in which the user doesn't have the draft taken from under their hands. */
const writingMs = 10_000;

type Counts = SessionEdits['counts'];

/**
 * How sessions of several machines and windows come together. The cloud keeps what it gets last, so each copy
 * tells which changes are in it: one that lacks some was written at the same time, and both texts stay.
 */
export function createSessionRules(): RecordRules<ComposeSession> {
  /** New with each start: after a crash, a number that the cloud knows could come again with another text. */
  const machine = randomUUID().slice(0, 8);
  const count = (counts: Counts = {}) => ({ ...counts, [machine]: (counts[machine] ?? 0) + 1 });

  return {
    looksBeforeSaving: true,
    savesOften: true,

    change(session, known, unseen) {
      const lastUpdated = Date.now();
      const changed: ComposeSession = {
        ...session,
        dataId: known?.dataId ?? session.dataId,
        rev: known?.rev,
        lastUpdated,
        edits: { counts: count(known?.edits?.counts), at: lastUpdated },
      };
      const others = [...(known?.otherTexts ?? []), ...(session.otherTexts ?? [])];
      if (!known || !unseen) return withOthers(changed, others);
      const { former } = unseen;
      // What the page itself had written before isn't missing in it.
      const isOwn = former && draftOf(former) === draftOf(known);
      const joined = { ...changed, ...joinContents(changed, known) };
      return isOwn ? withOthers(joined, others) : joinDrafts(joined, known, former, others);
    },

    toBase,

    meet(mine, theirs, isSettled) {
      const { item, bases = [], ...state } = mine;
      const { dataId, rev } = theirs;
      const keyed = (isUnsent = false): Kept<ComposeSession> => {
        if (item.dataId === dataId && item.rev === rev && Boolean(mine.isUnsent) === isUnsent)
          return mine;
        const keyedItem = { ...item, dataId, rev };
        if (!isUnsent) return { ...state, item: keyedItem, isUnsent };
        const newer = bases.filter((base) => !hasAll(countsOf(theirs), countsOf(base)));
        return { ...state, item: keyedItem, isUnsent, bases: [toBase(theirs), ...newer] };
      };

      const isCounted = theirs.edits !== undefined && theirs.edits.at === theirs.lastUpdated;
      const [ours, others] = [countsOf(item), countsOf(theirs)];
      const isKnown = isCounted
        ? hasAll(ours, others)
        : theirs.lastUpdated === item.lastUpdated || hasSameContent(item, theirs);
      if (mine.isDeleted) return isKnown ? keyed(mine.isUnsent || isSettled) : { item: theirs };
      if (isKnown && (!isCounted || hasAll(others, ours))) {
        // Two machines have put the same changes together, each in its own way.
        const isOtherWay = item.rev !== rev && !hasSameContent(item, theirs);
        return isOtherWay ? { item: theirs } : keyed(false);
      }
      // An older copy has taken its place there, unless ours was saved while the cloud was asked.
      if (isKnown) return keyed(mine.isUnsent || isSettled);
      // Older versions didn't count what they had changed.
      const isOursCounted = Object.keys(ours).length > 0 || !mine.isUnsent;
      if (isOursCounted && hasAll(others, ours)) return { item: theirs };
      const base = bases.findLast(
        (former) => isCounted && former.edits && hasAll(others, countsOf(former)),
      );
      return { item: join(item, theirs, base, count), isUnsent: true, bases: [toBase(theirs)] };
    },
  };
}

/** Only the draft is joined by it, and files among the sources may be long. */
function toBase({ id, dataId, artifacts, edits }: ComposeSession): ComposeSession {
  return {
    id,
    dataId,
    messagesHistory: [],
    sources: [],
    artifacts: artifacts.filter(isMarkdownDraft),
    ...(edits && { edits }),
  };
}

/** Both have what the other lacks. */
function join(
  mine: ComposeSession,
  theirs: ComposeSession,
  base: ComposeSession | undefined,
  count: (counts: Counts) => Counts,
): ComposeSession {
  const isNewer = isLater(mine, theirs);
  const isBeingWritten = Date.now() - (mine.lastUpdated ?? 0) < writingMs;
  const [first, second] = isNewer || isBeingWritten ? [mine, theirs] : [theirs, mine];
  const counts = joinCounts(countsOf(mine), countsOf(theirs));
  const at = Math.max(mine.lastUpdated ?? 0, theirs.lastUpdated ?? 0);
  return joinDrafts(
    {
      ...first,
      ...joinContents(first, second),
      dataId: theirs.dataId,
      rev: theirs.rev,
      lastUpdated: at,
      // Other machines come to the same result, except when this one went its own way.
      edits: { counts: isNewer || !isBeingWritten ? counts : count(counts), at },
    },
    second,
    base,
    [...(mine.otherTexts ?? []), ...(theirs.otherTexts ?? [])],
  );
}

/**
 * Puts the text of another copy into the draft. Where both have changed the same words, or nobody knows from what
 * they came, the draft keeps its own, and the other text stays beside it.
 */
function joinDrafts(
  session: ComposeSession,
  other: ComposeSession,
  base: ComposeSession | undefined,
  others: readonly OtherText[],
): ComposeSession {
  const draft = findMarkdownDraft(session.artifacts);
  if (!base || !draft) return withOthers(session, [...others, toOther(other)]);
  const { text, isWhole } = joinTexts(draftOf(base), draft.markdownContent, draftOf(other));
  const artifacts = session.artifacts.with(session.artifacts.indexOf(draft), {
    ...draft,
    markdownContent: text,
  });
  return withOthers({ ...session, artifacts }, isWhole ? others : [...others, toOther(other)]);
}

function isLater(one: ComposeSession, other: ComposeSession): boolean {
  const [time, otherTime] = [one.lastUpdated ?? 0, other.lastUpdated ?? 0];
  return time === otherTime ? draftOf(one) > draftOf(other) : time > otherTime;
}

function joinContents(
  first: ComposeSession,
  second: ComposeSession,
): Pick<ComposeSession, 'messagesHistory' | 'sources' | 'artifacts'> {
  const artifacts = second.artifacts.filter(
    (artifact) =>
      !isMarkdownDraft(artifact) && !first.artifacts.some((own) => deepEqual(own, artifact)),
  );
  const known = new Set(first.sources.map(getChatSourceUuid));
  return {
    messagesHistory: joinMessages(first.messagesHistory, second.messagesHistory),
    sources: [
      ...first.sources,
      ...second.sources.filter((source) => !known.has(getChatSourceUuid(source))),
    ],
    artifacts: [...first.artifacts, ...artifacts],
  };
}

/** By time. Those without one keep their place behind the message before them. */
function joinMessages(
  first: readonly ChatMessage[],
  second: readonly ChatMessage[],
): ChatMessage[] {
  const missing = second.filter((message) => !first.some((own) => deepEqual(own, message)));
  if (missing.length === 0) return [...first];
  const joined = [...first];
  for (const message of missing) {
    const { ts = Number.POSITIVE_INFINITY } = message;
    const place = joined.findIndex((other) => (other.ts ?? 0) > ts);
    joined.splice(place < 0 ? joined.length : place, 0, message);
  }
  return joined;
}

function withOthers(session: ComposeSession, others: readonly OtherText[]): ComposeSession {
  const { otherTexts: _, ...rest } = session;
  const otherTexts = others.length > 0 ? withoutRepeated(others, draftOf(session)) : [];
  return otherTexts.length > 0 ? { ...rest, otherTexts } : rest;
}

function toOther(session: ComposeSession): OtherText {
  return { markdown: draftOf(session), time: session.lastUpdated ?? 0 };
}

function draftOf({ artifacts }: ComposeSession): string {
  return findMarkdownDraft(artifacts)?.markdownContent ?? '';
}

function countsOf({ edits }: ComposeSession): Counts {
  return edits?.counts ?? {};
}

function hasAll(counts: Counts, others: Counts): boolean {
  return Object.entries(others).every(([machine, count]) => (counts[machine] ?? 0) >= count);
}

function joinCounts(one: Counts, other: Counts): Counts {
  const joined: Record<string, number> = { ...one };
  for (const [machine, count] of Object.entries(other)) {
    joined[machine] = Math.max(joined[machine] ?? 0, count);
  }
  return joined;
}

/** Keys, revisions and times change by saving alone. */
function hasSameContent(one: ComposeSession, other: ComposeSession): boolean {
  return (['messagesHistory', 'sources', 'artifacts', 'customMode'] as const).every((field) =>
    deepEqual(one[field], other[field]),
  );
}
