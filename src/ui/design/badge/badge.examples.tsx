/*
 * Gives the gallery named examples of `Badge` and `StatusBadge`, each a function that renders one
 * row. The tones of `Badge` are listed once, and both the pills and the dots are made from that
 * list.
 */
import type { Examples } from '../gallery/examples.ts';
import { ChevronRight } from '../icons/component-glyphs.ts';
import { Cluster } from '../layout/cluster.tsx';
import { Badge } from './badge.tsx';
import { StatusBadge } from './status-badge.tsx';

const tones = ['neutral', 'subtle', 'attention', 'success', 'warning', 'alert'] as const;

export const examples: Examples = {
  Tones: () => (
    <Cluster gap="8">
      {tones.map((tone) => (
        <Badge key={tone} tone={tone}>
          {tone}
        </Badge>
      ))}
    </Cluster>
  ),
  Small: () => (
    <Cluster gap="8">
      <Badge size="small">Beta</Badge>
      <Badge size="small" tone="attention" withIconEnd={ChevronRight}>
        3 new
      </Badge>
    </Cluster>
  ),
  // The same badges without children or an icon, which is what turns a `Badge` into a dot.
  Dots: () => (
    <Cluster gap="8">
      {tones.map((tone) => (
        <Badge key={tone} tone={tone} />
      ))}
    </Cluster>
  ),
  // The last one has no `tone` and so shows the default, neutral.
  StatusBadge: () => (
    <Cluster gap="8">
      <StatusBadge tone="alert">Blocking · 2h</StatusBadge>
      <StatusBadge tone="warning">Deadline today</StatusBadge>
      <StatusBadge tone="success">Connected</StatusBadge>
      <StatusBadge tone="attention">New</StatusBadge>
      <StatusBadge>Review requested</StatusBadge>
    </Cluster>
  ),
};
