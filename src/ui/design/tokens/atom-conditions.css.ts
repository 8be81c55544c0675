import { globalStyle } from '@vanilla-extract/css';
import { nameAtom } from './atom-names.ts';
import { entriesOf, stateProperties, stateSelectors, widthProperties } from './atom-properties.ts';
import { breakpoints, widthConditions } from './responsive-value.ts';

/**
 * The atoms of wider windows and of states such as "hover": 220 KB that hardly any page needs. They
 * come with the first element that has one (`atoms.ts`).
 */
for (const [property, values] of Object.entries(widthProperties)) {
  for (const [value, rule] of entriesOf(values)) {
    for (const condition of widthConditions.slice(1)) {
      globalStyle(`.${nameAtom(property, value)}-${condition}`, {
        '@media': { [`(min-width: ${breakpoints[condition]}px)`]: { [property]: rule } },
      });
    }
  }
}

for (const [property, values] of Object.entries(stateProperties)) {
  for (const [value, rule] of Object.entries(values)) {
    for (const [state, selector] of Object.entries(stateSelectors)) {
      const name = `${nameAtom(property, value)}-${state}`;
      globalStyle(`.${name}${selector}`, { [property]: rule });
    }
  }
}
