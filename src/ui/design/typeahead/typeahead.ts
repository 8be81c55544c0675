import { TypeaheadShowMore } from './show-more.tsx';
import { TypeaheadContainer } from './typeahead-container.tsx';
import { TypeaheadEmptyPrompt, TypeaheadPrompt } from './typeahead-prompt.tsx';
import { TypeaheadResults } from './typeahead-results.tsx';
import {
  TypeaheadRow,
  TypeaheadRowAccessory,
  TypeaheadRowContent,
  TypeaheadRowSubtitle,
  TypeaheadRowTitle,
} from './typeahead-row.tsx';
import { TypeaheadWrapper } from './typeahead-wrapper.tsx';

/**
 * A text input with results below it.
 *
 * ```tsx
 * <Typeahead.Wrapper onSelection={(person: Person) => invite(person)}>
 *   {({ getTriggerProps, getContentProps }) => (
 *     <>
 *       <input {...getTriggerProps({ value: query, onChange: search })} />
 *       <Typeahead.Container {...getContentProps()}>
 *         <Typeahead.Results
 *           results={people}
 *           renderRow={(person) => <Typeahead.Row value={person} withTitle={person.name} />}
 *         />
 *       </Typeahead.Container>
 *     </>
 *   )}
 * </Typeahead.Wrapper>
 * ```
 */
export const Typeahead = {
  Wrapper: TypeaheadWrapper,
  Container: TypeaheadContainer,
  Results: TypeaheadResults,
  Row: TypeaheadRow,
  RowTitle: TypeaheadRowTitle,
  RowSubtitle: TypeaheadRowSubtitle,
  RowContent: TypeaheadRowContent,
  RowAccessory: TypeaheadRowAccessory,
  Prompt: TypeaheadPrompt,
  EmptyPrompt: TypeaheadEmptyPrompt,
  ShowMore: TypeaheadShowMore,
};
