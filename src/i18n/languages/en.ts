/*
 * Passes on the whole English catalog, with which `loadAllEnglish` fills gaps.
 */
import texts from '../catalog/en.json' with { type: 'json' };

export default texts;
