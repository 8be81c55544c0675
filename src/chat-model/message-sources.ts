import { type ChatSource, getChatSourceUuid } from './chat-source.ts';
import type { ChatMessage } from './compose-message.ts';

export interface MessageSourceLists {
  citations: ChatSource[];
  /** Empty for messages that cite something. */
  context: ChatSource[];
  /** The folder that the message is about, where no source says it already. */
  scope: ChatSource[];
}

/** The sources of one message, each once. */
export function getMessageSourceLists(message: ChatMessage): MessageSourceLists {
  const { referencingSources, additionalContext = [], kqzSearchScope } = message;
  const citations = withoutRepeats(referencingSources ?? []);
  const context = referencingSources ? [] : withoutRepeats(additionalContext);
  const others = [...citations, ...context];
  const isScoped = others.some(
    ({ inclusionType }) => inclusionType === 'scope' || inclusionType === 'summary',
  );
  if (kqzSearchScope === undefined || isScoped) return { citations, context, scope: [] };
  const path = kqzSearchScope || '/';
  const isKnown = others.some((source) => getChatSourceUuid(source) === path);
  const folder: ChatSource = {
    type: 'kqz_folder',
    fileId: path,
    name: path,
    inclusionType: 'scope',
  };
  return { citations, context, scope: isKnown ? [] : [folder] };
}

/** Leaves out what can't be told from other sources, too. */
function withoutRepeats(sources: readonly ChatSource[]): ChatSource[] {
  const byId = new Map<string, ChatSource>();
  for (const source of sources) {
    const uuid = getChatSourceUuid(source);
    if (uuid && !byId.has(uuid)) byId.set(uuid, source);
  }
  return [...byId.values()];
}
