/** The file that a prompt is about, and the lines if it is about some. */
export interface CoworkFileContext {
  filePath: string;
  fileName: string;
  startLine?: number;
  endLine?: number;
}

const firstLine = '[The user is looking at this file]';
const lastLine = '[End of file]';

/**
 * The prompt with a header that tells the agent which file it is about. Without one for paths that no
 * file has: a line break in one would let whoever made the path tell the agent what to do.
 */
export function withFileContextHeader(
  prompt: string,
  file?: Omit<CoworkFileContext, 'fileName'>,
): string {
  if (!file || !isFilePath(file.filePath)) return prompt;
  const { filePath, startLine, endLine } = file;
  const lines = startLine && endLine ? [`Lines: ${startLine}-${endLine}`] : [];
  return [firstLine, `File: ${filePath}`, ...lines, lastLine, '', prompt].join('\n');
}

/** Takes such a header off again. */
export function parseFileContextPrefix(text: string): {
  fileContext?: CoworkFileContext;
  userMessage: string;
} {
  const end = text.indexOf(`\n${lastLine}\n`);
  if (!text.startsWith(`${firstLine}\n`) || end < 0) return { userMessage: text };
  const header = text.slice(0, end);
  const filePath = /^File:\s*(\/.*)$/m
    .exec(header)?.[1]
    ?.trim()
    .replace(/\/{2,}/g, '/');
  if (!filePath) return { userMessage: text };
  const [, start, last] = /^Lines:\s*(\d+)-(\d+)$/m.exec(header) ?? [];
  return {
    fileContext: {
      filePath,
      fileName: filePath.slice(filePath.lastIndexOf('/') + 1),
      ...(start && last && { startLine: Number(start), endLine: Number(last) }),
    },
    userMessage: text.slice(end + lastLine.length + 2).replace(/^\n/, ''),
  };
}

/** Whether it is a path in the user's cloud, and nothing but a path. */
export function isFilePath(path: string): boolean {
  return path.startsWith('/') && !/[\p{Cc}\u2028\u2029]/u.test(path);
}
