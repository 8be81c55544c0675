import { cloneElement, Fragment, type ReactElement, type ReactNode } from 'react';
import {
  i18n,
  type MessageKey,
  type MessageValues,
  type NeedsValues,
  type ValuesOf,
} from './i18n.ts';
import { isPseudoLocale } from './locales.ts';
import { catalogMark } from './message-catalog.ts';
import { useTranslation } from './use-translation.ts';

export type TranslatedTextProps<K extends MessageKey> = {
  i18nKey: K;
  /**
   * The elements that stand for the message's tags: `<bold>` takes the one named `bold`, `<0>` the
   * first of a list. The tagged text becomes the element's content.
   */
  components: Readonly<Record<string, ReactElement>> | readonly ReactElement[];
} & RichValues<K>;

/** What fills the placeholders. Tags in a value are nothing but characters. */
type RichValues<K extends MessageKey> =
  NeedsValues<K> extends true ? { values: ValuesOf<K> } : { values?: MessageValues };

/** A message with links, bold words or other elements in it. */
export function TranslatedText<K extends MessageKey>({
  i18nKey,
  values = {},
  components,
}: TranslatedTextProps<K>) {
  const { language } = useTranslation();
  const parts = parseTags(i18n.template(i18nKey, values));
  // Every element is searched for the mark by itself, so each part of the message carries it.
  const mark = isPseudoLocale(language) ? catalogMark : '';
  const fill = (text: string) => mark + i18n.fill(text, values);
  return <>{draw(parts, new Map(Object.entries(components)), fill)}</>;
}

type Part = string | { tag: string; content: Part[] };

/** Splits a message at its tags. A tag that isn't closed stays as text. */
function parseTags(message: string): Part[] {
  const parts: Part[] = [];
  let rest = message;
  for (;;) {
    const match = /<(\w+)>(.*?)<\/\1>/s.exec(rest);
    if (!match) return rest ? [...parts, rest] : parts;
    const [whole, tag = '', content = ''] = match;
    if (match.index > 0) parts.push(rest.slice(0, match.index));
    parts.push({ tag, content: parseTags(content) });
    rest = rest.slice(match.index + whole.length);
  }
}

function draw(
  parts: Part[],
  components: ReadonlyMap<string, ReactElement>,
  fill: (text: string) => string,
): ReactNode[] {
  return parts.map((part, index) => {
    if (typeof part === 'string') return fill(part);
    const content = draw(part.content, components, fill);
    const element = components.get(part.tag);
    // The parts of a message never change places while it is shown.
    const key = `${index}`;
    if (!element) return <Fragment key={key}>{content}</Fragment>;
    return content.length > 0
      ? cloneElement(element, { key }, ...content)
      : cloneElement(element, { key });
  });
}
