import type { Plugin } from 'vite';

/**
 * Pages read markdown and never write it. The plugin for tables and lists of tasks brings the writer along
 * all the same: an eighth of what answers need.
 */
export const readingMarkdown: Plugin = {
  name: 'reading-markdown',
  apply: 'build',
  transform: {
    filter: { id: /\/remark-gfm\/lib\/index\.js$/ },
    handler(code) {
      const rest = code.replace('toMarkdownExtensions.push(gfmToMarkdown(settings))', '');
      if (rest === code) this.warn('The writer of markdown is loaded: its place has changed');
      return rest;
    },
  },
};
