/*
 * Passes on the Japanese texts as a module, loaded through `localeBundles`.
 */
import texts from '../catalog/ja.json' with { type: 'json' };

export default texts;
