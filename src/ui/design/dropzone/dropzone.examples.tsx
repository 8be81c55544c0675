/*
 * Shows the dropzone in four states side by side for the gallery: plain, failed, uploading and
 * with a visible button. The first one's moving border appears only during a drag.
 */
import { ImageUp } from 'lucide-react';
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { createGlyph } from '../icons/glyph.tsx';
import { Dropzone, type DropzoneProps } from './dropzone.tsx';

const Picture = createGlyph(ImageUp);
const noop = () => {};

export const examples: Examples = {
  Dropzone: () => (
    <div style={{ display: 'grid', gridTemplateColumns: '240px 240px', gap: 16 }}>
      <Zone hasAnimatedBorderOnHover />
      <Zone isError />
      <Zone isUploading uploadProgress={40} uploadProgressLabel="Uploading desk.png" />
      <Zone withCTA={<Button variant="opacity">Choose files</Button>} />
    </div>
  ),
};

/**
 * Props are spread last, so an example can replace any of these defaults.
 */
function Zone(props: Partial<DropzoneProps>) {
  return (
    <Dropzone
      label="Drop a screenshot here"
      errorLabel="This file is too large"
      pictogram={Picture}
      onDrop={noop}
      {...props}
    />
  );
}
