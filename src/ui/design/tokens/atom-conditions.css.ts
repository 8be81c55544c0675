import { globalStyle } from '@vanilla-extract/css';
import { stateProperties, stateSelectors, widthProperties } from './atom-properties.ts';
import { atoms } from './atoms.css.ts';
import { breakpoints, widthConditions } from './responsive-value.ts';

/**
 * The atoms of wider windows and of states such as "hover": 220 KB that hardly any page needs. They
 * come with the first element that has one (`create-atoms.ts`).
 */
for (const [property, values] of Object.entries(widthProperties)) {
  for (const [value, rule] of entriesOf(values)) {
    for (const condition of widthConditions.slice(1)) {
      globalStyle(`.${atoms({ [property]: value })}-${condition}`, {
        '@media': { [`(min-width: ${breakpoints[condition]}px)`]: { [property]: rule } },
      });
    }
  }
}

for (const [property, values] of Object.entries(stateProperties)) {
  for (const [value, rule] of Object.entries(values)) {
    for (const [state, selector] of Object.entries(stateSelectors)) {
      globalStyle(`.${atoms({ [property]: value })}-${state}${selector}`, { [property]: rule });
    }
  }
}

function entriesOf(
  values: readonly string[] | Readonly<Record<string, string | number>>,
): [string, string | number][] {
  return Array.isArray(values) ? values.map((value) => [value, value]) : Object.entries(values);
}
