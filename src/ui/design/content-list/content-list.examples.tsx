/*
 * Shows the list in its default, animated form and in its slim one, both from the same items and
 * labels.
 */
import type { Examples } from '../gallery/examples.ts';
import { Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { ContentList } from './content-list.tsx';

/**
 * The rows share one url; title and index still give them different keys.
 */
const items = ['Roadmap 2027', 'Budget', 'Notes of the kick-off', 'Interviews'].map((title) => ({
  url: '#content-list',
  title,
  icon: <UIIcon src={Info} size="small" />,
  metadata: ['Ada', 'Yesterday'],
}));

/**
 * With 3 of 4 rows visible at first, the button appears.
 */
const labels = { initialVisibleCount: 3, expandLabel: 'Show all', collapseLabel: 'Show less' };

export const examples: Examples = {
  'Content list': () => <ContentList items={items} animate {...labels} style={{ width: 420 }} />,
  Slim: () => <ContentList items={items} variant="slim" {...labels} style={{ width: 420 }} />,
};
