import { AudioLines } from 'lucide-react';
import { getPresetVoiceNames, presetVoiceIds } from '#chat-model/draft-catalogue.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { getToneRewriteMessage, useComposeVoices } from '#ui/features/compose/entry.ts';
import type { Chat } from '../chat-part.ts';
import * as styles from './context-input.css.ts';
import type { WriteDraft } from './use-write-draft.ts';

const Tone = createGlyph(AudioLines);

/** Has the draft written anew in another tone. */
export function ToneChips({ chat, write }: { chat: Chat; write: WriteDraft }) {
  const { language } = useTranslation();
  const { voices = [] } = useComposeVoices();
  const names = getPresetVoiceNames();
  const tones = [
    ...presetVoiceIds.map((id) => ({ id, name: names[id] })),
    ...voices.map(({ id, name }) => ({ id, name })),
  ];
  const rewrite = (voiceId: string) => {
    write.select({ voiceId });
    void chat.submitMessage(getToneRewriteMessage(voiceId, voices), {
      agentIds: ['write'],
      request: {
        agentPayload: write.payloadFor({ voiceId }),
        source: 'compose_editor_pane',
        sourceInfo: { name: 'compose_editor_pane' },
      },
    });
  };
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
            onClick={() => rewrite(id)}
          >
            <Chip.Content>{name}</Chip.Content>
          </Chip>
        );
      })}
    </div>
  );
}
