import { globalStyle } from '@vanilla-extract/css';
import { nameAtom } from './atom-names.ts';
import { atomProperties, entriesOf } from './atom-properties.ts';
import { isUsual } from './usual-atoms.ts';

/**
 * The atoms that hardly any page needs. They come with the first element that has one (`atoms.ts`), after
 * the styles of features, which have to win all the same: so these weigh nothing.
 */
for (const [property, values] of Object.entries(atomProperties)) {
  for (const [name, rule] of entriesOf(values)) {
    if (isUsual(property, name)) continue;
    globalStyle(`:where(.${nameAtom(property, name)})`, { [property]: rule });
  }
}
