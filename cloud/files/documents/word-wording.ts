/** Puts into plain words what the library passes over, and takes out what it reads although nobody sees it. */
export function toPlainMarkup(markup: string): string {
  return (
    withoutHidden(markup)
      // How a word is pronounced stands above it.
      .replace(/<w:rt(?:\s[^>]*)?>[\s\S]*?<\/w:rt>/g, '')
      // Dates and numbers that are written by themselves, and words of languages with another direction.
      .replace(/<\/?w:(?:fldSimple|bdo|dir|ruby|rubyBase)(?:\s[^>]*)?>/g, '')
      .replace(/<w:cr\s*\/>/g, '<w:br/>')
      .replace(/<w:ptab(?:\s[^>]*)?\/>/g, '<w:tab/>')
      .replace(
        /(?:<w:strike\s[^>]*\/>\s*)?<w:dstrike\s*(?:w:val="(?:1|true|on)"\s*)?\/>/g,
        '<w:strike/>',
      )
      // Words stand in round shapes as well.
      .replace(/(<\/?v:)(?:oval|line|polyline|arc|curve)(?=[\s>])/g, '$1rect')
      .replace(
        /<w:trPr(?:\s[^>]*)?>(?:(?!<\/w:trPr>)[\s\S])*<w:gridBefore\s[^>]*w:val="([1-9]\d?)"[\s\S]*?<\/w:trPr>/g,
        (properties, columns: string) =>
          `${properties}<w:tc><w:tcPr><w:gridSpan w:val="${columns}"/></w:tcPr><w:p/></w:tc>`,
      )
  );
}

function withoutHidden(markup: string): string {
  return markup.replace(
    /<w:r(?:\s[^>]*)?>\s*<w:rPr>((?:(?!<\/w:rPr>)[\s\S])*)<\/w:rPr>((?:(?!<\/w:r>)[\s\S])*)/g,
    (run, looks: string) =>
      /<w:vanish\s*(?:w:val="(?:1|true|on)"\s*)?\/>/.test(looks)
        ? run.replace(/<w:t(?:\s[^>]*)?>[^<]*<\/w:t>/g, '')
        : run,
  );
}
