/*
 * Shows texts, titles and links in the gallery, from plain lists of sizes and colours to small
 * compositions of a title with its paragraphs. The lists are mapped to one line per value, while
 * the other entries are written out to show how the parts sit together.
 */
import type { Examples } from '../gallery/examples.ts';
import { Column } from '../layout/column.tsx';
import { Link } from './link.tsx';
import { Text } from './text.tsx';
import { Title } from './title.tsx';

/**
 * The constant assertion keeps the literal types, without which the entries would be plain strings
 * and not fit the size property.
 */
const sizes = ['xlarge', 'large', 'medium', 'small', 'xsmall'] as const;
/**
 * "faint" is left out; it draws the same colour as "subtle".
 */
const colors = ['standard', 'subtle', 'disabled', 'error', 'inherit'] as const;

export const examples: Examples = {
  'Text sizes': () => (
    <Column gap="4">
      {sizes.map((size) => (
        <Text key={size} tagName="div" size={size}>
          Ask anything, or find it: 0123456789
        </Text>
      ))}
    </Column>
  ),
  'Text colours': () => (
    <Column gap="4">
      {colors.map((color) => (
        <Text key={color} tagName="div" color={color} aria-disabled={color === 'disabled'}>
          {color}
        </Text>
      ))}
    </Column>
  ),
  // The nested text sets its own font and size, so it stands apart within the sentence, while the
  // strong element gets its weight from a global rule.
  Weights: () => (
    <Text tagName="p">
      Plain, <strong>strong</strong>,{' '}
      <Text monospace size="small">
        monospace
      </Text>
    </Text>
  ),
  // The paragraphs keep their default margins here, so the entry also shows the distance between a
  // title and the text below it.
  Titles: () => (
    <>
      <Title tagName="h3" size="large" weightVariant="emphasized">
        Good morning
      </Title>
      <Text tagName="p">Three meetings today, the first in twenty minutes.</Text>
      <Title tagName="h3" weightVariant="emphasized">
        Quarterly planning
      </Title>
      <Title tagName="h3" size="small" isBold>
        Notes
      </Title>
      <Text tagName="p" size="small" color="subtle">
        Shared by Ana, edited an hour ago
      </Text>
    </>
  ),
  'Long names': () => (
    <div style={{ width: 220 }}>
      <Title tagName="h3" size="small">
        quarterly_planning_with_everybody_final_v2.xlsx
      </Title>
      <Text tagName="p" size="small">
        Shared as https://files.example.com/planning/quarterly_planning_with_everybody
      </Text>
    </div>
  ),
  // Any variant other than "primary" takes the colour of the surrounding text; "plain" has no
  // style of its own. The last link shows the focus ring without having the focus.
  Links: () => (
    <Text>
      Read the <Link href="#text">launch plan</Link>, or the{' '}
      <Link href="#text" variant="plain">
        notes
      </Link>{' '}
      and{' '}
      <Link href="#text" _pseudoClass="focus">
        focused
      </Link>
      .
    </Text>
  ),
};
