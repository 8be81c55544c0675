/*
 * Gives each sound track a label in the user's language, in the order of the input. In English,
 * the tracks "en", "en" labelled "Commentary" and "und" become "English", "English (Commentary)"
 * and "Track 3".
 */
import type { IntlShape } from 'react-intl';

export interface NamedTrack {
  id: string;
  label: string;
  /** A code such as "en", or "und". */
  language: string;
}

/** Languages say it best; a second track of one needs more. */
export function labelAudioTracks(tracks: readonly NamedTrack[], intl: IntlShape): string[] {
  // Holds names, not codes, so two codes that read the same to the user count as one language.
  const seen = new Set<string>();
  return tracks.map(({ id, label, language: code }, index) => {
    // Counts all tracks, not those of one language.
    const trackNumber = index + 1;
    const language = nameLanguage(code, intl);
    if (!language) {
      const message = { id: 'dEqeVS', defaultMessage: 'Track {trackNumber}' };
      return intl.formatMessage(message, { trackNumber });
    }
    if (!seen.has(language)) {
      seen.add(language);
      return language;
    }
    const text = label || id;
    // An id like "track 5" tells the user nothing, so the position is used: as second track it
    // ends in "(Track 2)".
    if (text && text !== language && !/^track \d+$/i.test(id)) {
      const message = { id: 'WPA88F', defaultMessage: '{language} ({text})' };
      return intl.formatMessage(message, { language, text });
    }
    const message = { id: 'oVOia9', defaultMessage: '{language} (Track {trackNumber})' };
    return intl.formatMessage(message, { language, trackNumber });
  });
}

/**
 * A well-formed code without a name gives undefined through the 'none' fallback; a malformed one
 * throws and ends the same way.
 */
function nameLanguage(code: string, { locale }: IntlShape): string | undefined {
  if (!code || code === 'und') return undefined;
  try {
    return new Intl.DisplayNames(locale, { type: 'language', fallback: 'none' }).of(code);
  } catch {
    // Streams may say anything.
    return undefined;
  }
}
