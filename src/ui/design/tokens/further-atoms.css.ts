import { globalStyle } from '@vanilla-extract/css';
import { nameAtom } from './atom-names.ts';
import { atomProperties, entriesOf } from './atom-properties.ts';
import { isUsual } from './usual-atoms.ts';

/**
 * The atoms that hardly any page needs. They come with the first element that has one (`atoms.ts`): later than
 * the classes of features, which have to win all the same, and perhaps earlier than the plain start of a `Box`,
 * which must not. So they weigh as little as the name of an element.
 */
for (const [property, values] of Object.entries(atomProperties)) {
  for (const [name, rule] of entriesOf(values)) {
    if (isUsual(property, name)) continue;
    globalStyle(`html :where(.${nameAtom(property, name)})`, { [property]: rule });
  }
}
