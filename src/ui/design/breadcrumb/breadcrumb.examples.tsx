/*
 * Shows the breadcrumb in the gallery with one path of five places, in both typographies, in a
 * narrow box and with a fixed count.
 */
import { Folder } from 'lucide-react';
import type { Examples } from '../gallery/examples.ts';
import { createGlyph } from '../icons/glyph.tsx';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Breadcrumb, type BreadcrumbProps } from './breadcrumb.tsx';

const FolderGlyph = createGlyph(Folder);
const names = ['Shared', 'Marketing', 'Campaigns', 'Spring', 'Drafts'];

/**
 * With three links, "Shared", "Spring" and "Drafts" stay on the line, and "Marketing" and
 * "Campaigns" go into the menu.
 */
export const examples: Examples = {
  Text: () => <Path size="small" aria-label="Small path" />,
  Title: () => <Path aria-label="Path" />,
  Narrow: () => (
    <div style={{ width: 260 }}>
      <Path alwaysShowRoot aria-label="Narrow path" />
    </div>
  ),
  'Three links': () => <Path linksDisplayed={3} aria-label="Short path" />,
};

/**
 * The given props come last, so an example can replace the label of the button.
 */
function Path(props: Omit<BreadcrumbProps, 'children'>) {
  return (
    <Breadcrumb overflowTriggerProps={{ 'aria-label': 'Hidden places' }} {...props}>
      {names.map((name, index) => (
        <Breadcrumb.Link
          key={name}
          href={`#${name}`}
          isCurrentPath={index === names.length - 1}
          withMenuItemIcon={<UIIcon src={FolderGlyph} size="small" />}
        >
          {name}
        </Breadcrumb.Link>
      ))}
    </Breadcrumb>
  );
}
