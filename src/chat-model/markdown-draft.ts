import { markdownToPlainText } from './markdown-to-plain-text.ts';

/** The text that the writing assistant and the user work on. */
export interface MarkdownDraftArtifact {
  id: string;
  type: 'markdown_draft';
  markdownContent: string;
  draftConfig: DraftConfig;
}

export interface DraftConfig {
  /** The kind of text that the user chose to write. */
  contentType?: string;
  /** Absent until the user has chosen; null for "from scratch", which is a choice too. */
  templateID?: string | null;
  /** The default tone when absent. */
  voiceID?: string;
  /**
   * What a colleague shares can go at any time: the draft has its own copy of the template and the tone. Both are
   * absent for built-in ones, and in drafts of older versions.
   */
  template?: UsedTemplate | undefined;
  voice?: UsedVoice | undefined;
}

/** A template that the user or a colleague has made, as far as drafts need it. */
export interface UsedTemplate {
  id: string;
  name: string;
  /** Markdown. */
  templateContent: string;
}

export interface UsedVoice {
  id: string;
  name: string;
  redraftedSamples?: { contentType: string; text: string }[];
}

/** A session has one draft, beside artifacts that only newer versions know. */
export function findMarkdownDraft(
  artifacts: readonly unknown[],
): MarkdownDraftArtifact | undefined {
  return artifacts.find(isMarkdownDraft);
}

export function isMarkdownDraft(artifact: unknown): artifact is MarkdownDraftArtifact {
  return (artifact as Partial<MarkdownDraftArtifact> | null)?.type === 'markdown_draft';
}

/**
 * The first line names a draft. One that begins with a table has no name, and nothing of the table
 * may get lost.
 */
export function splitTitleAndBody(markdown: string): { title: string; body: string } {
  const end = markdown.indexOf('\n');
  const firstLine = end < 0 ? markdown : markdown.slice(0, end);
  if (firstLine.trimStart().startsWith('|')) return { title: '', body: markdown };
  return {
    title: firstLine.replace(/^#+ */, ''),
    body: end < 0 ? '' : markdown.slice(end).trim(),
  };
}

/** What a draft is called in lists and as a file: its first line, without the signs of markdown. */
export function getDraftTitle(markdown: string): string {
  const { title } = splitTitleAndBody(markdown.trimStart());
  return markdownToPlainText(title, { keepsBrackets: true });
}
