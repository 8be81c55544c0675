/** As HTML, and with the words that the application shows. What draws it is loaded with the first such text. */
export async function drawMarkdown(text: string): Promise<string> {
  const [
    { createElement },
    { renderToStaticMarkup },
    { default: Markdown },
    { markdownPlugins },
    { prepareMarkdown },
    { readTags },
    { formatTags },
    { default: nameHeadings },
  ] = await Promise.all([
    import('react'),
    import('react-dom/server'),
    import('react-markdown'),
    import('#runtime/text/markdown/plugins.ts'),
    import('#runtime/text/markdown/keep-as-written.ts'),
    import('#runtime/text/markdown/read-tags.ts'),
    import('#runtime/text/markdown/line-runs.ts'),
    import('rehype-slug'),
  ]);
  // Drafts have tags where signs wouldn't do, such as within words.
  const tags = formatTags.map(([, tag]) => tag);
  const remarkPlugins = [...markdownPlugins, [readTags, tags] as [typeof readTags, string[]]];
  // Links within a text lead to its headings.
  const plugins = { remarkPlugins, rehypePlugins: [nameHeadings] };
  return renderToStaticMarkup(
    createElement(Markdown, { ...plugins, children: prepareMarkdown(text) }),
  );
}
