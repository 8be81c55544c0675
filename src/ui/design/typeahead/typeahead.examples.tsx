/*
 * Shows the typeahead in the gallery with rows, with a prompt for an empty query, and while
 * loading. All three examples render one component and differ only in the props that it hands on
 * to the container. The query lives in that component: typing and choosing a row both set it, and
 * both result lists are filtered from it on each render.
 */
import { useRef, useState } from 'react';
import type { Examples } from '../gallery/examples.ts';
import { Info, Search } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { TextInput } from '../text-field/text-input.tsx';
import { Typeahead } from './typeahead.ts';
import type { TypeaheadContainerProps } from './typeahead-container.tsx';

const people = ['Ada', 'Grace', 'Hedy', 'Katherine', 'Margaret'];
const groups = ['Astronomy', 'Gardening', 'Harbour'];

export const examples: Examples = {
  Typeahead: () => <People />,
  'Empty query': () => (
    <People
      isEmptyQuery
      emptyPrompt={<Typeahead.EmptyPrompt placeholderText="Search people and groups" />}
    />
  ),
  Loading: () => <People loading />,
};

/**
 * The props are spread last on the container, so an example can override what is set before them.
 * The frame, not the bare input, is passed as the trigger, since it also encloses the search icon.
 */
function People(props: TypeaheadContainerProps) {
  const [query, setQuery] = useState('');
  const frameRef = useRef<HTMLDivElement>(null);
  // Compares prefixes without regard to case: "g" leaves Grace and Gardening. An empty query
  // matches every name, while a leading space matches none. Choosing Ada makes the query "Ada",
  // which leaves one person and no groups.
  const matching = (names: readonly string[]) =>
    names.filter((name) => name.toLowerCase().startsWith(query.toLowerCase()));
  return (
    <div style={{ width: 320 }}>
      <Typeahead.Wrapper shouldHighlightFirstRow onSelection={(name: string) => setQuery(name)}>
        {({ getTriggerProps, getContentProps }) => (
          <>
            <TextInput.Container ref={frameRef}>
              <TextInput.Accessory position="start">
                <UIIcon src={Search} size="small" />
              </TextInput.Accessory>
              <TextInput.Input
                aria-label="Share with"
                placeholder="Name or group"
                {...getTriggerProps({
                  value: query,
                  onChange: (event) => setQuery(event.currentTarget.value),
                })}
              />
            </TextInput.Container>
            <Typeahead.Container
              {...getContentProps({ 'aria-label': 'People and groups' })}
              triggerRef={frameRef}
              {...props}
            >
              <Typeahead.Results
                title="People"
                results={matching(people)}
                initialResults={3}
                showMoreButtonText="Show more"
                size="large"
                renderRow={(name) => (
                  <Typeahead.Row
                    key={name}
                    value={name}
                    withTitle={name}
                    withSubtitle={`${name.toLowerCase()}@example.com`}
                    withLeftAccessory={<UIIcon src={Info} size="small" />}
                  />
                )}
              />
              <Typeahead.Results
                title="Groups"
                results={matching(groups)}
                renderRow={(name) => (
                  <Typeahead.Row
                    key={name}
                    value={name}
                    withTitle={name}
                    disabled={name === 'Gardening'}
                  />
                )}
              />
            </Typeahead.Container>
          </>
        )}
      </Typeahead.Wrapper>
    </div>
  );
}
