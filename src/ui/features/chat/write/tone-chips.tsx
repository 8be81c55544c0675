import { AudioLines } from 'lucide-react';
import { presetVoiceIds } from '#chat-model/draft-catalogue.ts';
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
  const { t } = useTranslation();
  const { voices, rewriteInTone } = useRewriting(chat, write);
  const tones = [
    ...presetVoiceIds.map((id) => ({ id, name: t(`compose_${id}_tones_label_title`) })),
    ...voices.map(({ id, name }) => ({ id, name })),
  ];
  return (
    <div className={styles.chips}>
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
