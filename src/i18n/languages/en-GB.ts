/*
 * Passes on the British texts as a module, loaded through `localeBundles`.
 */
import texts from '../catalog/en-GB.json' with { type: 'json' };

export default texts;
