import type { Tagged } from '#api/records/tagged.ts';

export interface DetectedType {
  filter: { nlp_filter_type: Tagged; filter_value: string; original_query_term: string };
  /** What is left to search for. */
  rest: string;
}

/** Words that name a type of content, as people type them. */
const typeNames: Readonly<Record<string, RegExp>> = {
  email: /\b(e-?mails?|mails)\b/i,
  presentation: /\b(presentations?|slides|decks?)\b/i,
  spreadsheet: /\b(spreadsheets?|sheets)\b/i,
  pdf: /\bpdfs?\b/i,
  image: /\b(images?|photos?|pictures?)\b/i,
  video: /\b(videos?|recordings?)\b/i,
  folder: /\bfolders?\b/i,
  messages: /\bmessages?\b/i,
};

/** "slides about pricing" asks for presentations about pricing. */
export function detectType(query: string): DetectedType | undefined {
  for (const [type, pattern] of Object.entries(typeNames)) {
    const [term] = pattern.exec(query) ?? [];
    const rest = query
      .replace(pattern, ' ')
      .replace(/\b(about|of|with|from|the)\b/gi, ' ')
      .trim();
    if (!term || !rest) continue;
    return {
      filter: {
        nlp_filter_type: { '.tag': 'nlp_filter_type_file_type' },
        filter_value: type,
        original_query_term: term,
      },
      rest,
    };
  }
  return undefined;
}
