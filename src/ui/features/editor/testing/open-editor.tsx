/*
 * Renders a MarkdownEditor for browser tests inside a small owner that keeps the properties in its
 * state. What is typed goes through onChangeContent into the list of texts and back into that
 * state, so the editor receives its own text again. Tests send other properties down the same path
 * with say.
 */
import { useState } from 'react';
import { userEvent } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { MarkdownEditor, type MarkdownEditorProps } from '../markdown-editor/markdown-editor.tsx';
import type { MarkdownEditorHandle } from '../markdown-editor/owned-text-plugin.tsx';

type Properties = Partial<MarkdownEditorProps>;

/** An editor whose owner keeps what the user writes, as all owners do, and all texts that it got. */
export async function openEditor(first: string, properties: Properties = {}) {
  const got: string[] = [];
  // Does nothing until Owner renders and puts its state setter here.
  const owner: OwnerProps['owner'] = { say: () => {} };
  const handle: { current: MarkdownEditorHandle | null } = { current: null };
  const screen = await renderInTheme(
    <Owner
      owner={owner}
      ref={handle}
      first={{
        content: first,
        // A test that passes its own onChangeContent replaces this one, as its properties are
        // spread later; got then stays empty.
        onChangeContent(content) {
          got.push(content);
          owner.say({ content });
        },
        ...properties,
      }}
    />,
  );
  const text = screen.container.querySelector<HTMLElement>('[data-lexical-editor]');
  if (!text) throw new Error('There is no editor');
  return {
    screen,
    text,
    got,
    handle,
    /** Gives the editor another text of its owner. */
    say: (change: Properties) => owner.say(change),
    async typeAtEnd(typed: string) {
      await userEvent.click(text);
      await userEvent.keyboard('{Control>}{End}{/Control}');
      await userEvent.keyboard(typed);
    },
  };
}

interface OwnerProps {
  first: Properties;
  owner: { say: (change: Properties) => void };
  ref: MarkdownEditorProps['ref'];
}

function Owner({ first, owner, ref }: OwnerProps) {
  const [properties, setProperties] = useState(first);
  // Laid over the latest properties, so a change of content alone leaves the others as they were.
  owner.say = (change) => setProperties((before) => ({ ...before, ...change }));
  return <MarkdownEditor namespace="test" ref={ref} {...properties} />;
}
