/*
 * Lays out the parameters of an action as pairs of name and value, and picks for each value how it
 * is drawn. The kind arrives in several forms and is first turned into a number, which the switch
 * compares with displayKind. Markdown, HTML, lists and ids have their own look, and the other
 * kinds end as plain text.
 */
import type { ReactNode } from 'react';
import type { FlairComponent } from '#chat-model/flair.ts';
import { Text } from '#ui/design/text/text.tsx';
import { MarkdownResponse } from '../../markdown/markdown-response.tsx';
import * as styles from './confirm.css.ts';
import { displayKind, toConfirmPromptDisplayKind } from './display-kind.ts';
import { buildHtmlPreviewDocument } from './html-preview.ts';

/**
 * Picked out of the union of answer components by its tag, so it follows the chat model without a
 * second definition.
 */
export type ConfirmPrompt = Extract<FlairComponent, { '.tag': 'confirm_prompt' }>;
export type ConfirmPromptDisplayAttribute = NonNullable<
  ConfirmPrompt['display_attributes']
>[number];

/** What an action is going to use, in readable form. */
export function ConfirmPromptParameterTable({
  attributes,
}: {
  /**
   * Their order is the order of the rows. One without a label is named by its path.
   */
  attributes: readonly ConfirmPromptDisplayAttribute[];
}) {
  return (
    <dl className={styles.parameters}>
      {attributes.map((attribute, index) => (
        <div key={attribute.path || index} className={styles.parameter}>
          <dt className={styles.parameterName}>{attribute.label || attribute.path}</dt>
          <dd className={styles.parameterValue}>
            <ConfirmPromptParameterValue attribute={attribute} />
          </dd>
        </div>
      ))}
    </dl>
  );
}

export function ConfirmPromptParameterValue({
  attribute,
}: {
  attribute: ConfirmPromptDisplayAttribute;
}): ReactNode {
  const { value_text: text, label } = attribute;
  // A missing or empty value gets a dash, whatever its kind, so that its row isn't blank.
  if (!text) return <Text color="subtle">-</Text>;
  switch (toConfirmPromptDisplayKind(attribute.display_kind)) {
    // Markdown would join lines that are parted by a single break, so two spaces before it make it
    // a hard one. 'a\nb\n\nc' becomes 'a  \nb\n\nc': the double break already parts paragraphs and
    // is left alone.
    case displayKind.multiline_text:
      // Each line stays one, whatever its signs mean.
      return <MarkdownResponse text={text.replace(/(?<!\n)\n(?!\n)/g, '  \n')} />;
    case displayKind.markdown:
      return <MarkdownResponse text={text} />;
    // The text isn't put into the page itself; it goes through buildHtmlPreviewDocument and
    // becomes the document of a sandboxed frame.
    case displayKind.html:
      return (
        <iframe
          sandbox=""
          title={`${label || 'HTML'} preview`}
          srcDoc={buildHtmlPreviewDocument(text)}
          className={styles.frame}
        />
      );
    case displayKind.list:
      return (
        <ul className={styles.items}>
          {readItems(text).map((item, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: items may repeat, and never move
            <li key={index}>
              <ConfirmPromptParameterValue
                attribute={{
                  ...attribute,
                  value_text: item,
                  ...(attribute.item_kind && { display_kind: attribute.item_kind }),
                  ...(toConfirmPromptDisplayKind(attribute.item_kind) === displayKind.list && {
                    display_kind: displayKind.plain_text,
                  }),
                }}
              />
            </li>
          ))}
        </ul>
      );
    case displayKind.id:
      return <code>{text}</code>;
    // Dates, emails, addresses and unknown numbers come here and are shown as they were given.
    default:
      return <Text>{text}</Text>;
  }
}

/** A list comes as JSON or with an item on each line. */
function readItems(text: string): string[] {
  try {
    // '["a", 1]' gives 'a' and '1'. JSON that isn't an array, such as 42, falls through to the
    // split by lines, where blank lines are dropped.
    const items: unknown = JSON.parse(text);
    if (Array.isArray(items)) {
      return items.map((item) => (typeof item === 'string' ? item : JSON.stringify(item)));
    }
  } catch {
    // Not every list is JSON.
  }
  return text.split('\n').filter((item) => item.trim());
}
