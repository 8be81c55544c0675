/** As HTML. The library that draws it is loaded with the first such text. */
export async function drawMarkdown(children: string): Promise<string> {
  const [
    { createElement },
    { renderToStaticMarkup },
    { default: Markdown },
    { default: gfm },
    { default: nameHeadings },
  ] = await Promise.all([
    import('react'),
    import('react-dom/server'),
    import('react-markdown'),
    import('remark-gfm'),
    import('rehype-slug'),
  ]);
  // Links within a text lead to its headings.
  const plugins = { remarkPlugins: [gfm], rehypePlugins: [nameHeadings] };
  return renderToStaticMarkup(createElement(Markdown, { ...plugins, children }));
}
