/*
 * Previews a tone by switching between default texts and the same kinds of text in that tone. Two
 * pieces of state pick what is shown: isApplied picks the list, contentType picks the entry in it.
 * The choices in the select come from the originals, so they stay the same whatever the tone has.
 */
import { type ReactNode, useState } from 'react';
import {
  getDefaultVoiceSamples,
  getToneSampleLabel,
  type VoiceSample,
} from '#chat-model/draft-catalogue.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useIsNarrowWindow } from '#ui/design/breakpoints/window-size.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { OptionChip } from '#ui/design/chip/option-chip.tsx';
import { Select } from '#ui/design/select/select.tsx';
import { MarkdownResponse } from '#ui/features/answers/entry.ts';
import * as styles from './items.css.ts';
import { keepLines } from './keep-lines.ts';
import { Paper } from './paper.tsx';

/**
 * One shared array serves as the default. A literal [] in the parameters would be new on every
 * render, differ from shownSamples each time and set state during render without end.
 */
const none: readonly VoiceSample[] = [];

export interface ToneSamplesProps {
  samples?: readonly VoiceSample[] | undefined;
  /** Shown for a tone without samples. */
  emptyText?: ReactNode;
}

/** Texts before and after a tone was laid over them. New ones of the tone come to the front. */
export function ToneSamples({ samples = none, emptyText }: ToneSamplesProps) {
  const { t } = useTranslation();
  const isNarrow = useIsNarrowWindow();
  const originals = getDefaultVoiceSamples();
  const [contentType, setContentType] = useState(originals[0]?.contentType);
  const [isApplied, setIsApplied] = useState(samples.length > 0);
  const [shownSamples, setShownSamples] = useState(samples);
  // State is set during render, so React renders again before the outdated choice is painted.
  // Going from no samples to two switches to the applied text; going to none leaves the choice
  // alone.
  if (samples !== shownSamples) {
    setShownSamples(samples);
    if (samples.length > 0) setIsApplied(true);
  }
  const ofType = (list: readonly VoiceSample[]) =>
    list.find((sample) => sample.contentType === contentType)?.text;
  // Undefined when the list has no sample of the chosen type. The paper then holds emptyText,
  // provided the tone is applied and has no samples whatever, or else nothing.
  const text = ofType(isApplied ? samples : originals);
  return (
    <>
      <div className={styles.sampleBar}>
        {[false, true].map((applied) => (
          <OptionChip
            key={String(applied)}
            isSelected={isApplied === applied}
            onClick={() => setIsApplied(applied)}
          >
            <Chip.Content>
              {t(applied ? 'ai_tool_library_with_tone_applied' : 'ai_tool_library_original')}
            </Chip.Content>
          </OptionChip>
        ))}
        <div className={styles.sampleChoice}>
          <Select
            id="tone-sample-select"
            aria-label={t('compose_settings_preview')}
            value={contentType}
            onChange={setContentType}
          >
            {originals.map((sample, index) => (
              <Select.Option key={sample.contentType} value={sample.contentType}>
                {isNarrow
                  ? t('ai_tool_library_tone_sample_mobile_label', { sampleIndex: index + 1 })
                  : t('ai_tool_library_tone_sample_label', {
                      sampleContentType: getToneSampleLabel(sample.contentType),
                    })}
              </Select.Option>
            ))}
          </Select>
        </div>
      </div>
      <Paper>
        {text !== undefined && <MarkdownResponse text={keepLines(text)} />}
        {isApplied && samples.length === 0 && emptyText}
      </Paper>
    </>
  );
}
