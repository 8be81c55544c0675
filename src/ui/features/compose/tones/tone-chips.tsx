/*
 * Offers tones as a row of chips: one for each preset id, with a translated name, then voices of
 * the user. A press only passes the id to onSelect; the chip becomes the selected one when the
 * parent hands the same id back as selectedId.
 */
import { AudioLines } from 'lucide-react';
import { presetVoiceIds } from '#chat-model/draft-catalogue.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { ComposeVoice } from '#services/compose/contract.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { OptionChip } from '#ui/design/chip/option-chip.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useComposeVoices } from '../stores/compose-stores.ts';
import * as styles from './tone-chips.css.ts';

const Tone = createGlyph(AudioLines);

/** The library has the others. */
const mostOwn = 4;

interface ToneChipsProps {
  /** The tone in which the draft is written. */
  selectedId: string | undefined;
  /** Has the draft written anew. */
  onSelect: (id: string) => void;
}

/** The built-in tones and the newest ones of the user. */
export function ToneChips({ selectedId, onSelect }: ToneChipsProps) {
  const { t } = useTranslation();
  // As long as there are no voices, the presets stand alone.
  const { voices = [] } = useComposeVoices(selectedId);
  const tones = [
    ...presetVoiceIds.map((id) => ({ id, name: t(`compose_${id}_tones_label_title`) })),
    ...findShownVoices(voices, selectedId),
  ];
  return (
    <section className={styles.tones} aria-label={t('compose_tones_menu_title')}>
      <span className={styles.sign}>
        <UIIcon src={Tone} size="small" />
      </span>
      {tones.map(({ id, name }) => (
        <OptionChip key={id} isSelected={id === selectedId} onClick={() => onSelect(id)}>
          <Chip.Content>{name}</Chip.Content>
        </OptionChip>
      ))}
    </section>
  );
}

function findShownVoices(
  voices: readonly ComposeVoice[],
  selectedId: string | undefined,
): ComposeVoice[] {
  // A voice without createdAt counts as 0 and so comes after those with a date.
  const newest = voices
    .filter(({ isOwned }) => isOwned)
    .toSorted((a, b) => (b.createdAt ?? 0) - (a.createdAt ?? 0))
    .slice(0, mostOwn);
  // The selected voice may be older than the newest four or not be owned at all. It is then added
  // at the end, so that the selection stays visible, which makes five voices at most. Comparing by
  // reference works because both come from the same array.
  const selected = voices.find(({ id }) => id === selectedId);
  return selected && !newest.includes(selected) ? [...newest, selected] : newest;
}
