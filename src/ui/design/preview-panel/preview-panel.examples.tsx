/*
 * Shows the panel twice in columns of 280 pixels, once with its defaults and once as a hover card
 * with a picture.
 */
import type { Examples } from '../gallery/examples.ts';
import { Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { PreviewPanel, type PreviewPanelProps } from './preview-panel.tsx';

export const examples: Examples = {
  'Preview panel': () => (
    <div style={{ display: 'grid', gridTemplateColumns: '280px 280px', gap: 24 }}>
      <Example />
      <Example
        isTooltip
        textAlign="center"
        contentPreview={<UIIcon src={Info} size="large" />}
        previewSubtitle="3 pages"
      />
    </div>
  ),
};

/**
 * The given props come last and so win over the sample ones. The hover card gets the sub-title too
 * but doesn't show it, because `showSubtitle` is not set.
 */
function Example(props: PreviewPanelProps) {
  return (
    <PreviewPanel
      title="Roadmap 2027"
      subtitle="Harbour project"
      attributes={[
        { label: 'Owner', value: 'Ada' },
        { label: 'Edited', value: 'Yesterday' },
      ]}
      {...props}
    />
  );
}
