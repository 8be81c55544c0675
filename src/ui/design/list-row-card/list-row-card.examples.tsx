/*
 * Gallery examples of the row card: one with a click handler, which makes it a link and carries
 * the badge, and one without, in the small padding.
 */
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { ListRowCard, type ListRowCardProps } from './list-row-card.tsx';

export const examples: Examples = {
  'List-row card': () => (
    <div style={{ display: 'grid', gap: 8, width: 520 }}>
      <Example onClick={() => {}} showBadge />
      <Example paddingSize="small" />
    </div>
  ),
};

/**
 * The properties are spread last, so an example can replace any of the defaults.
 */
function Example(props: ListRowCardProps) {
  return (
    <ListRowCard
      withLabel="Harbour project"
      withMeta="12 items"
      withStartAccessory={<UIIcon src={Info} />}
      withActions={
        <Button size="small" variant="opacity">
          Share
        </Button>
      }
      {...props}
    />
  );
}
