/** The languages beside English in which the assistant can speak. */
export type OtherLanguage = 'fr' | 'ja';

const isJapanese = /[\u3040-\u30ff\u4e00-\u9fff]/;
const isFrench =
  /[àâçèéêëîïôùûœ]|\b(?:vous|nous|comment|faire|cette|le|la|les|des|du|une?|est|sont|qui|que|quoi|quel\w*|dans|avec|pour|sur|mon|ma|mes|notre)\b|\b(?:[cdjlmnst]|qu)[’']/i;
/** Words that no French sentence has. */
const isEnglish =
  /\b(?:the|is|are|was|does|did|what|who|when|where|why|how|which|my|our|of|about|with|and|this|these|find|show|write|tell)\b/i;

/**
 * In which language somebody wants to be answered: the one in which they ask, or their own when a question is
 * only a name or two. Undefined for English.
 */
export function languageOf(text: string, locale: string): OtherLanguage | undefined {
  if (isJapanese.test(text)) return 'ja';
  if (isEnglish.test(text)) return undefined;
  if (isFrench.test(text)) return 'fr';
  return ownLanguage(locale);
}

export function ownLanguage(locale: string): OtherLanguage | undefined {
  const [language] = locale.split('-');
  return language === 'fr' || language === 'ja' ? language : undefined;
}
