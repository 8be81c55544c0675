import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { StackDescriptionSuggestionState } from '#services/stacks/contract.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { isStackItemSummarizable, useItemMetadata } from '#ui/features/stack-sharing/entry.ts';
import { useCurrentStackItems } from '#ui/features/stacks/entry.ts';
import { toChatSource } from '../chat/chat-sources.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { generateStackDescription } from './generate-stack-description.ts';

const log = tagged('stack-description');

/** The newest say best what a stack is about. */
const mostItems = 10;

const nothing: StackDescriptionSuggestionState = { canRegenerate: true };

export interface DescriptionSuggestion extends StackDescriptionSuggestionState {
  /** There is something in the stack that the assistant can read. */
  isAvailable: boolean;
  isGenerating: boolean;
  /** Shows the stored text if there is one, else has one written. */
  open: () => void;
  regenerate: () => void;
  /** To be called when the text has become the description. */
  forget: () => void;
}

/** What the assistant would write about the page's stack. Texts are stored, and may only be so many. */
export function useStackDescriptionSuggestion(): DescriptionSuggestion {
  const { stack, shareId, mayEdit } = useStackPage();
  const items = useCurrentStackItems();
  /** How many of the newest items are looked at: more when the assistant can't read some of them. */
  const [lookedAt, setLookedAt] = useState(mostItems);
  const newest = useMemo(
    () =>
      mayEdit
        ? items
            ?.filter(({ api_file_id, url }) => url && !isTemporaryId(api_file_id))
            .sort((a, b) => modifiedAt(b) - modifiedAt(a))
            .slice(0, lookedAt)
        : undefined,
    [items, mayEdit, lookedAt],
  );
  const metadata = useItemMetadata(newest);
  const readable = (newest ?? []).flatMap((item) => {
    const { uuid, summarizableStatus } = metadata?.[item.url ?? ''] ?? {};
    return isStackItemSummarizable({ uuid, summarizableStatus }) ? [toChatSource(item, uuid)] : [];
  });
  const sources = readable.slice(0, mostItems);
  const wantsMore =
    readable.length < mostItems &&
    newest?.length === lookedAt &&
    newest.every(({ url = '' }) => metadata?.[url]);
  useEffect(() => {
    if (wantsMore) setLookedAt(lookedAt + mostItems);
  }, [wantsMore, lookedAt]);
  const [state, setState] = useState(nothing);
  const [isGenerating, setIsGenerating] = useState(false);
  /** Ends what is under way: only the latest counts. */
  const run = useRef<AbortController>(undefined);

  const begin = useCallback(() => {
    run.current?.abort();
    run.current = new AbortController();
    return run.current.signal;
  }, []);
  const read = useCallback(
    async (signal: AbortSignal) => {
      const stored = await getp('stacks')
        .readStackDescriptionSuggestion(shareId)
        .catch((error: unknown) => {
          log.errorRemoteNoPii('Failed to read stack description suggestion cache', error);
          return nothing;
        });
      if (!signal.aborted) setState(stored);
      return stored;
    },
    [shareId],
  );
  useEffect(() => () => run.current?.abort(), []);

  // New texts are possible again after a while.
  const { regenerationCooldownExpiresAt: expiresAt } = state;
  useEffect(() => {
    if (expiresAt === undefined) return;
    const wait = Math.max(0, expiresAt - Date.now());
    const outdated = new AbortController();
    const timer = setTimeout(() => void read(outdated.signal), wait);
    return () => {
      outdated.abort();
      clearTimeout(timer);
    };
  }, [expiresAt, read]);

  async function generate(isAnew: boolean): Promise<void> {
    const signal = begin();
    setIsGenerating(true);
    try {
      const stored = await read(signal);
      if (signal.aborted || (stored.text && !isAnew) || !stored.canRegenerate) return;
      const { text: _, ...others } = stored;
      setState(others);
      const name = stack?.stack_data?.name || 'Untitled';
      const text = await generateStackDescription(name, shareId, sources, signal);
      if (signal.aborted || !text) return;
      setState({ ...others, text });
      const kept = await getp('stacks')
        .commitStackDescriptionSuggestion(shareId, text)
        .catch((error: unknown) => {
          log.errorRemoteNoPii('Failed to write stack description suggestion cache', error);
        });
      if (kept && !signal.aborted) setState(kept);
    } catch (error) {
      log.errorRemoteNoPii('Failed to generate stack description suggestion', error);
    } finally {
      if (!signal.aborted) setIsGenerating(false);
    }
  }

  return {
    ...state,
    isAvailable: mayEdit && shareId !== '' && sources.length > 0,
    isGenerating,
    open: () => void generate(false),
    regenerate: () => void generate(true),
    forget: () => setState(({ text: _, ...others }) => others),
  };
}

function modifiedAt({ last_modified_time_utc_sec = 0 }: { last_modified_time_utc_sec?: number }) {
  return last_modified_time_utc_sec;
}
