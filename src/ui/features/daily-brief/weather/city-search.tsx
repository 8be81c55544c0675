/*
 * Shows a search field over a list of proposed cities and reports one text as the choice. What is
 * typed lives only in this component and filters the list at each render. A choice leaves by one
 * of two ways, a selected row or Enter in the field, and both end in the same callback. Closing is
 * left to the parent.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { Typeahead } from '#ui/design/typeahead/typeahead.ts';
import { useFoundAnnounced } from '#ui/design/typeahead/use-found-announced.ts';
import { searchWeatherCities } from './cities.ts';
import * as styles from './weather.css.ts';

export interface CitySearchProps {
  /** The place that is chosen now. */
  location: string;
  /**
   * Gets a row's short name, such as "Paris" without its country, or the typed words with outer
   * spaces removed. The words needn't be a known city.
   */
  onChoose: (text: string) => void;
}

/** Finds a city, or takes what was typed. */
export function CitySearch({ location, onChoose }: CitySearchProps) {
  const { t } = useTranslation();
  const [words, setWords] = useState('');
  const label = t('daily_summary_weather_location_label');
  // Blank words match every city, so the list is full before anything is typed.
  const cities = searchWeatherCities(words);
  useFoundAnnounced(words, cities.length);
  return (
    <Typeahead.Wrapper
      omitOverlay
      // The field would take the keyboard once more, and go with it.
      closeOnSelection={false}
      shouldHighlightFirstRow={words.trim() !== ''}
      onSelection={onChoose}
    >
      {({ getTriggerProps, getContentProps }) => (
        <>
          <TextInput.Container size="small">
            <TextInput.Accessory position="start">
              <UIIcon src={Search} size="small" />
            </TextInput.Accessory>
            <TextInput.Input
              autoFocus
              {...getTriggerProps({
                'aria-label': label,
                placeholder: location,
                value: words,
                onChange: (event) => setWords(event.currentTarget.value),
                onKeyDown(event) {
                  // While an input method is composing, Enter accepts its suggestion, as in
                  // Japanese, and must not count as a choice.
                  if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
                  event.preventDefault();
                  // Enter in a blank field does nothing, so the present place is kept.
                  if (words.trim()) onChoose(words.trim());
                },
              })}
            />
          </TextInput.Container>
          <Popover.Body className={styles.cities}>
            <Typeahead.Container {...getContentProps({ 'aria-label': label })} open>
              <Typeahead.Results
                results={cities}
                initialResults={10}
                maxResults={50}
                showMoreButtonText={t('show_more')}
                renderRow={({ name, displayName }) => (
                  <Typeahead.Row key={displayName} value={name} withTitle={displayName} />
                )}
              />
            </Typeahead.Container>
          </Popover.Body>
        </>
      )}
    </Typeahead.Wrapper>
  );
}
