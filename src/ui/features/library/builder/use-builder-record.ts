import { useEffect, useMemo, useRef, useState } from 'react';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { AssistCustomTemplate, ComposeVoice } from '#services/compose/contract.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { composePromptSentEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { type SourceContents, useSourceContents } from './source-contents.ts';

export type BuiltRecord = AssistCustomTemplate | ComposeVoice;

export interface BuilderOptions<Item extends BuiltRecord> {
  first: Item;
  /** Asks the assistant for another version. */
  modify: (item: Item, request: BuilderRequest) => Promise<BuilderAnswer<Item>>;
  /** What the chat says after a failure, if anything. */
  explainFailure: () => ChatMessage | undefined;
  /** The event that is logged once for each time that the user has typed. */
  editedEvent: () => QepEvent;
  logComposeEvent: LogComposeEvent;
  actionSurfaceComponent?: string;
  /** A new source takes the place of the last one. */
  holdsOneSource?: boolean;
}

export interface BuilderRequest {
  contents: SourceContents;
  /** The conversation, with what the user has just said. */
  history: ChatMessage[];
  /** Whether no message was sent before. */
  isFirst: boolean;
  /** Whether the item is made from its sources alone, whatever there was before. */
  isAnew: boolean;
}

export interface BuilderAnswer<Item> {
  message: ChatMessage;
  changes: Partial<Item>;
}

const log = tagged('library/builder');

/** Milliseconds. */
const typingPause = 1000;

/** A template or a tone while it is being made. */
export function useBuilderRecord<Item extends BuiltRecord>(options: BuilderOptions<Item>) {
  const [item, setItem] = useState(options.first);
  const [isLoading, setIsLoading] = useState(false);
  const { contents, whenLoaded } = useSourceContents(item.sources);
  const latest = useRef({ item, options });
  useEffect(() => {
    latest.current.options = options;
  });
  const typing = useRef<number>(undefined);
  const lastRequest = useRef(0);
  useEffect(
    () => () => {
      // Nobody waits for the answer any longer.
      lastRequest.current += 1;
    },
    [],
  );

  const operations = useMemo(() => {
    /** Answers come at any time: what they change is the record of that moment. */
    const change = (changes: Partial<Item>) => {
      latest.current.item = { ...latest.current.item, ...changes };
      setItem(latest.current.item);
    };
    const changeSources = (sources: ChatSource[]) => change({ sources } as Partial<Item>);
    return {
      change,
      /** Takes the name and the description that the user has typed. */
      describe(changes: { name?: string; description?: string }) {
        change(changes as Partial<Item>);
        window.clearTimeout(typing.current);
        typing.current = window.setTimeout(() => {
          const { logComposeEvent, editedEvent } = latest.current.options;
          logComposeEvent(editedEvent());
        }, typingPause);
      },
      addSource(source: ChatSource) {
        const { sources } = latest.current.item;
        const uuid = getChatSourceUuid(source);
        if (sources.some((known) => getChatSourceUuid(known) === uuid)) return;
        changeSources([...(latest.current.options.holdsOneSource ? [] : sources), source]);
      },
      removeSource(uuid: string) {
        const { sources } = latest.current.item;
        changeSources(sources.filter((source) => getChatSourceUuid(source) !== uuid));
      },
      /** An empty text asks for a version from the sources. */
      async send(text = '', { isAnew = false } = {}) {
        const { logComposeEvent, actionSurfaceComponent, modify } = latest.current.options;
        const before = latest.current.item.messagesHistory ?? [];
        const message: ChatMessage = {
          type: 'message',
          role: 'user',
          text,
          ts: Date.now(),
          rawPromptText: '',
          actionContext: { type: 'done' },
        };
        logComposeEvent(
          composePromptSentEvent({
            queryString: text,
            itemCount: before.length,
            queryLength: text.length,
          }),
          actionSurfaceComponent ? { actionSurfaceComponent } : {},
        );
        if (text) change({ messagesHistory: [...before, message] } as Partial<Item>);
        lastRequest.current += 1;
        const request = lastRequest.current;
        setIsLoading(true);
        const answer = await whenLoaded()
          .then((loaded) =>
            modify(latest.current.item, {
              contents: loaded,
              history: [...before, message],
              isFirst: before.length === 0,
              isAnew,
            }),
          )
          .catch((error: unknown) => {
            log.errorRemoteNoPii('Failed to modify', error);
            return undefined;
          });
        // A newer request has other sources, or the builder is gone.
        if (request !== lastRequest.current) return;
        const reply = answer ? answer.message : latest.current.options.explainFailure();
        const { messagesHistory = [] } = latest.current.item;
        change({
          ...answer?.changes,
          ...(reply && { messagesHistory: [...messagesHistory, reply] }),
        } as Partial<Item>);
        setIsLoading(false);
      },
    };
  }, [whenLoaded]);
  return { item, contents, isLoading, ...operations };
}
