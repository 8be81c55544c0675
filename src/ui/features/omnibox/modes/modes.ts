import { PenLine } from 'lucide-react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import type { Mode } from '#typeahead/model.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Message, Stack } from '#ui/design/icons/glyphs.ts';

/** What the user can say beforehand: that the text is a question, a draft or something to sort. */
export type ScopedMode = Extract<Mode, 'ask' | 'write' | 'organize'>;

interface ModeInfo {
  label: PlainMessageKey;
  /** Stands in the empty field. */
  placeholder: PlainMessageKey;
  sign: Glyph;
}

/** In the order of their buttons. */
export const scopedModes: Readonly<Record<ScopedMode, ModeInfo>> = {
  ask: {
    label: 'omnibox_chip_ask',
    placeholder: 'omnibox_placeholder_ask_question',
    sign: Message,
  },
  write: {
    label: 'omnibox_chip_write',
    placeholder: 'omnibox_placeholder_draft_document',
    sign: createGlyph(PenLine),
  },
  organize: {
    label: 'omnibox_chip_organize',
    placeholder: 'omnibox_placeholder_organize_content',
    sign: Stack,
  },
};

export function isScopedMode(mode: string): mode is ScopedMode {
  return mode in scopedModes;
}
