import { atom, useAtom, useSetAtom } from 'jotai';
import { type KeyboardEvent, useEffect, useState } from 'react';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { DebugPanel } from './debug-panel.tsx';

/** What recorded traces of this window are marked with. */
export const traceTagsAtom = atom<readonly string[]>([]);
/** While it is, users have agreed to be recorded with their tags. */
export const isTraceAnnotatorOpenAtom = atom(false);

/** Marks what is recorded of this window, so that it can be found again. */
export function TraceAnnotator({ onClose }: { onClose: () => void }) {
  const [tags, setTags] = useAtom(traceTagsAtom);
  const setIsOpen = useSetAtom(isTraceAnnotatorOpenAtom);
  const [text, setText] = useState('');
  useEffect(() => {
    setIsOpen(true);
    return () => setIsOpen(false);
  }, [setIsOpen]);
  useEffect(() => {
    if (hasCrashReporterClient()) crashReporterClient.setTag('trace_tags', tags.join(','));
  }, [tags]);

  const add = () => {
    const tag = text.trim();
    if (tag && !tags.includes(tag)) setTags([...tags, tag]);
    setText('');
  };
  const handleKey = (event: KeyboardEvent) => {
    if (event.defaultPrevented || event.nativeEvent.isComposing) return;
    if (event.key === ' ' || event.key === 'Enter') {
      event.preventDefault();
      if (text.trim()) add();
    } else if (event.key === 'Backspace' && text === '' && tags.length > 0) {
      // Back into the field, to be changed.
      event.preventDefault();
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
