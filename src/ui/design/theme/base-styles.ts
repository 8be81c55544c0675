/**
 * The style sheets that every page needs: the font, the tokens of both themes and the box model of
 * our elements. A page imports this first.
 */
import '@fontsource-variable/inter/wght.css';
import './font.css';
import '../tokens/global.css.ts';
import './theme.css.ts';
