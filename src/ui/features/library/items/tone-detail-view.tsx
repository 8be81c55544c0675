/*
 * Shows an opened tone inside the shared item details, with its description, actions and sample
 * texts. The samples are derived from the tone and handed to ToneSamples.
 */
import { useMemo } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { withPresetVoiceSamples } from '#typeahead/draft-presets.ts';
import { describeTone } from './describe-tone.ts';
import { type ItemActions, ItemDetails } from './item-details.tsx';
import * as styles from './items.css.ts';
import type { LibraryTone } from './library-item.ts';
import { ToneSamples } from './tone-samples.tsx';

const labels = {
  use: 'ai_tool_library_use_tone',
  edit: 'ai_tool_library_edit_tone',
  deleteTitle: 'compose_delete_tones_confirm_title',
  deleteDescription: 'compose_delete_tones_confirm_description',
} as const;

/** A tone, heard in texts that everybody has. */
export function ToneDetailView({ tone, ...actions }: ItemActions & { tone: LibraryTone }) {
  const { t } = useTranslation();
  // ToneSamples compares its samples by identity and goes back to the applied text when they
  // change. A new array on every render would undo the user's choice of the original text.
  const { redraftedSamples } = useMemo(() => withPresetVoiceSamples(tone), [tone]);
  return (
    <ItemDetails {...actions} item={tone} description={describeTone(tone)} labels={labels}>
      <ToneSamples
        samples={redraftedSamples}
        emptyText={<p className={styles.noPreview}>{t('ai_tool_library_no_tone_preview')}</p>}
      />
    </ItemDetails>
  );
}
