/*
 * Fills the general library tab with saved and preset tones, and runs the tone builder itself
 * instead of through a hook like that of the templates. One state value decides about the builder:
 * undefined keeps it closed, null opens it empty, and a tone opens it for editing. Saving and
 * deleting wait for the result before they tell the user, whereas templates announce success at
 * once.
 */
import { useMemo, useState } from 'react';
import { i18n } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportNonFatalErrorSilently } from '#runtime/errors/report.ts';
import type { ComposeVoice } from '#services/compose/contract.ts';
import { getPresetVoices } from '#typeahead/draft-presets.ts';
import { useComposeVoices } from '#ui/features/compose/entry.ts';
import {
  voiceDeleteButtonClickEvent,
  voiceMenuOptionClickEvent,
} from '#ui/page/compose-analytics/compose-events.ts';
import { toneKind } from '../builder/tone-kind.tsx';
import { ToolBuilder } from '../builder/tool-builder.tsx';
import { sortTones } from '../items/library-item.ts';
import { ToneCard } from '../items/tone-card.tsx';
import { ToneDetailView } from '../items/tone-detail-view.tsx';
import { AIToolLibraryTab } from './ai-tool-library-tab.tsx';
import * as styles from './library.css.ts';
import { showFailure, showNotice } from './notices.tsx';
import type { LibraryTabOwner } from './templates-tab.tsx';

/**
 * There is no `upload` text here, and the tab below gets no `onUpload` either: tones are made in
 * the builder.
 */
const labels = {
  title: 'ai_tool_library_tones_tab_title',
  description: 'ai_tool_library_tones_tab_description',
  create: 'ai_tool_library_create_tone',
  search: 'ai_tool_library_search_tones',
  filters: {
    your: 'ai_tool_library_your_tones',
    company: 'ai_tool_library_company_tones',
    vesk: 'ai_tool_library_vesk_tones',
  },
} as const;
const searchFields = ['name'] as const;

export function TonesTab({ currentId, onUse, logComposeEvent }: LibraryTabOwner) {
  const translation = useTranslation();
  const { voices, saveVoice, deleteVoice } = useComposeVoices();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts are those of the language
  const presets = useMemo(getPresetVoices, [translation]);
  // While `voices` is undefined the list has the presets alone.
  const items = useMemo(() => sortTones(voices ?? [], presets), [voices, presets]);
  /** The tone in the builder; null for a new one. */
  const [edited, setEdited] = useState<ComposeVoice | null>();

  const remove = (id: string) => {
    // Logged before the request, so deletions that fail are counted as well.
    logComposeEvent(voiceDeleteButtonClickEvent());
    // Both handlers go to one `then`, so the failure notice answers a refused deletion and not an
    // error thrown by the success notice.
    deleteVoice(id).then(
      () => showNotice('compose_assistant_delete_individual_snackbar_message_tones'),
      () => showFailure('delete'),
    );
  };
  // The builder gets two versions of a tone. `saved` is the one held since editing began, while
  // `latest` is looked up in `voices` on each render, so the two can differ when the list changes
  // in the meantime. For a new tone `saved` is undefined, and `latest` finds nothing as there is
  // no id to match.
  return (
    <>
      <AIToolLibraryTab
        kind="tones"
        items={items}
        searchFields={searchFields}
        labels={labels}
        gridClassName={styles.toneGrid}
        renderCard={(tone, onClick) => (
          <ToneCard tone={tone} isSelected={tone.id === currentId} onClick={onClick} />
        )}
        renderDetails={(tone, actions) => <ToneDetailView tone={tone} {...actions} />}
        onCreate={() => setEdited(null)}
        onEdit={({ id }) => {
          logComposeEvent(voiceMenuOptionClickEvent({ actionType: 'edit' }));
          // Looks in the saved tones and not in `items`. An id that is not among them gives
          // undefined, which leaves the builder closed instead of opening an empty one.
          setEdited(voices?.find((voice) => voice.id === id));
        }}
        onUse={onUse}
        onDelete={remove}
      />
      {edited !== undefined && (
        <ToolBuilder
          kind={toneKind}
          saved={edited ?? undefined}
          latest={voices?.find(({ id }) => id === edited?.id)}
          onClose={() => setEdited(undefined)}
          onSave={async (tone) => {
            try {
              // Awaited, so that the success notice below is reached only once the tone is saved.
              await saveVoice(tone);
            } catch (error) {
              showFailure('saveTone');
              reportNonFatalErrorSilently(
                ensureErrorObject(error),
                i18n.t('generic_error_message'),
                { feature: 'compose_assistant', operation: 'save_voice', source: 'user_action' },
              );
              // Thrown again so that the builder's `onSave` promise rejects. Without this line the
              // code would run on after the `catch`, and the success notice would follow the
              // failure notice.
              throw error;
            }
            showNotice('compose_assistant_save_individual_snackbar_message_tones');
          }}
          logComposeEvent={logComposeEvent}
        />
      )}
    </>
  );
}
