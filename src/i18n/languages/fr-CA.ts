/*
 * Passes on the Canadian French texts as a module, loaded through `localeBundles`.
 */
import texts from '../catalog/fr-CA.json' with { type: 'json' };

export default texts;
