/** As HTML, and with the words that the application shows. What draws it is loaded with the first such text. */
export async function drawMarkdown(text: string): Promise<string> {
  const [
    { createElement },
    { renderToStaticMarkup },
    { default: Markdown },
    { markdownPlugins },
    { prepareMarkdown },
    { default: nameHeadings },
  ] = await Promise.all([
    import('react'),
    import('react-dom/server'),
    import('react-markdown'),
    import('#runtime/text/markdown/plugins.ts'),
    import('#runtime/text/markdown/keep-as-written.ts'),
    import('rehype-slug'),
  ]);
  // Links within a text lead to its headings.
  const plugins = { remarkPlugins: markdownPlugins, rehypePlugins: [nameHeadings] };
  return renderToStaticMarkup(
    createElement(Markdown, { ...plugins, children: prepareMarkdown(text) }),
  );
}
