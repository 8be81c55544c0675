import { AudioLines } from 'lucide-react';
import { getPresetVoiceNames, presetVoiceIds } from '#chat-model/draft-catalogue.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import type { Chat } from '../chat-part.ts';
import * as styles from './context-input.css.ts';
import { useRewriting } from './use-rewriting.ts';
import type { WriteDraft } from './use-write-draft.ts';

const Tone = createGlyph(AudioLines);

/** Has the draft written anew in another tone. */
export function ToneChips({ chat, write }: { chat: Chat; write: WriteDraft }) {
  const { language } = useTranslation();
  const { voices, rewriteInTone } = useRewriting(chat, write);
  const names = getPresetVoiceNames();
  const tones = [
    ...presetVoiceIds.map((id) => ({ id, name: names[id] })),
    ...voices.map(({ id, name }) => ({ id, name })),
  ];
  return (
    <div key={language} className={styles.chips}>
      <span className={styles.toneSign}>
        <UIIcon src={Tone} size="small" />
      </span>
      {tones.map(({ id, name }) => {
        const isSelected = write.selection.voiceId === id;
        return (
          <Chip
            key={id}
            size="medium"
            isSelected={isSelected}
            variant={isSelected ? 'attention' : 'standard'}
            selectedStyle="stroke"
            onClick={() => rewriteInTone(id)}
          >
            <Chip.Content>{name}</Chip.Content>
          </Chip>
        );
      })}
    </div>
  );
}
