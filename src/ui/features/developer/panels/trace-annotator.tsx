/*
 * Lets a developer edit a list of tags and hands it to the assistant's API and, where there is
 * one, to the crash reporter. The tags are kept in browser storage and outlast the panel, but the
 * annotation of questions lasts only while the panel is mounted: each change of the tags sets it
 * again, and unmounting or leaving the page clears it. A second stored flag records whether the
 * panel is mounted.
 */
import { useAtom, useSetAtom } from 'jotai';
import { atomWithStorage } from 'jotai/utils';
import { type KeyboardEvent, useEffect, useState } from 'react';
import { getp } from '#mesh/services.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { TraceAnnotation } from '#services/hvk-api/contract.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { DebugPanel } from './debug-panel.tsx';

const log = tagged('trace-annotator');
/**
 * Storage is read when the atom is first set up and not after mounting, so the first annotation
 * already carries the stored tags and not an empty list.
 */
const readAtStart = { getOnInit: true };

/** What recorded traces are marked with. */
const traceTagsAtom = atomWithStorage<readonly string[]>(
  'traceAnnotatorTags',
  [],
  undefined,
  readAtStart,
);
/** While it is, users have agreed to be recorded with their tags. */
const isTraceAnnotatorOpenAtom = atomWithStorage(
  'isTraceAnnotatorOpen',
  false,
  undefined,
  readAtStart,
);

/** Marks what is recorded of this window and of the questions to the assistant, so that it is found again. */
export function TraceAnnotator({ onClose }: { onClose: () => void }) {
  const [tags, setTags] = useAtom(traceTagsAtom);
  const setIsOpen = useSetAtom(isTraceAnnotatorOpenAtom);
  const [text, setText] = useState('');
  useEffect(() => {
    setIsOpen(true);
    return () => setIsOpen(false);
  }, [setIsOpen]);
  useEffect(() => annotate({ tags: [...tags] }), [tags]);
  useEffect(() => {
    // React runs no cleanup when the page itself goes away, so the same function also listens for
    // pagehide.
    const stop = () => annotate(undefined);
    addEventListener('pagehide', stop);
    return () => {
      removeEventListener('pagehide', stop);
      stop();
    };
  }, []);
  useEffect(() => {
    // The tags "a" and "b" are sent as "a,b". Removing the last one sends an empty text, which
    // replaces the former tags.
    if (hasCrashReporterClient()) crashReporterClient.setTag('trace_tags', tags.join(','));
  }, [tags]);

  const add = () => {
    const tag = text.trim();
    // Blank and repeated tags are dropped, though the field is still emptied. Tags must be unique,
    // as they serve as React keys and are deleted by value.
    if (tag && !tags.includes(tag)) setTags([...tags, tag]);
    setText('');
  };
  const handleKey = (event: KeyboardEvent) => {
    // While an input method is composing, Enter and space belong to it and must not end the tag.
    if (event.defaultPrevented || event.nativeEvent.isComposing) return;
    if (event.key === ' ' || event.key === 'Enter') {
      // Prevented for a blank field too, so a typed space never enters the text; pasted text may
      // still contain some.
      event.preventDefault();
      if (text.trim()) add();
    } else if (event.key === 'Backspace' && text === '' && tags.length > 0) {
      // Back into the field, to be changed.
      event.preventDefault();
      // With the tags "a" and "b", the field now holds "b" and only "a" remains a tag.
      setText(tags.at(-1) ?? '');
      setTags(tags.slice(0, -1));
    }
  };
  return (
    <DebugPanel title="Trace Annotator" height={280} onClose={onClose}>
      <Text isBold size="small">
        Tags
      </Text>
      <TextInput.Container>
        <TextInput.ChipsContainer>
          {tags.map((tag) => (
            <Chip key={tag} onDelete={() => setTags(tags.filter((other) => other !== tag))}>
              <Chip.Content>{tag}</Chip.Content>
            </Chip>
          ))}
          <TextInput.Input
            aria-label="Tags"
            placeholder={tags.length === 0 ? 'Enter tag strings' : ''}
            value={text}
            onChange={(event) => setText(event.target.value)}
            onKeyDown={handleKey}
            onBlur={() => {
              // Leaving the field adds its text only while there are no tags; after that, the text
              // waits for space or Enter.
              if (tags.length === 0) add();
            }}
          />
        </TextInput.ChipsContainer>
      </TextInput.Container>
      <Text isBold size="small">
        Consent
      </Text>
      <Text size="small" color="subtle">
        By using this trace annotator, you consent to your trace data being collected and associated
        with the provided tag for debugging and analysis purposes. This data may be reviewed by the
        engineering team.
      </Text>
    </DebugPanel>
  );
}

/** For all questions from now on. */
function annotate(annotation: TraceAnnotation | undefined): void {
  getp('hvk-api')
    .grpc.setTraceAnnotation(annotation)
    .catch((error: unknown) => log.warnRemoteNoPii('Questions keep their former tags', error));
}
