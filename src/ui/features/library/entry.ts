/**
 * The library of templates and tones that drafts are written by.
 *
 *     const { openLibrary, library } = useToolLibrary({ onUseTemplate, onUseVoice });
 */

export { type ToolLibraryOwner, useToolLibrary } from './use-tool-library.tsx';
