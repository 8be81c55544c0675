/** Puts into plain words what the library passes over, and takes out what it reads although nobody sees it. */
export function toPlainMarkup(markup: string): string {
  return (
    withFields(withoutHidden(markup))
      // Links lead nowhere here. One that leads to nothing would end the reading.
      .replace(/<w:hyperlink\s[^>]*>/g, '<w:hyperlink>')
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

/**
 * Fields, such as "dear sir" or "dear madam" by the person, are made of others, whose words aren't part of the text.
 * What somebody has chosen from a list stands in its field alone.
 */
function withFields(markup: string): string {
  const count = (kind: string) => markup.split(`w:fldCharType="${kind}"`).length;
  // In a damaged file, one might go on until the end.
  const isWhole = count('begin') === count('end');
  /** Whether the results of the fields around have begun. */
  const fields: boolean[] = [];
  const pattern =
    /<w:fldChar\s[^>]*?w:fldCharType="(\w+)"[^>]*?(?:\/>|>([\s\S]*?)<\/w:fldChar>)|<w:t(?:\s[^>]*)?>[^<]*<\/w:t>/g;
  return markup.replace(pattern, (part, kind?: string, form = '') => {
    if (!kind) return isWhole && fields.includes(false) ? '' : part;
    if (kind === 'begin') fields.push(false);
    else if (kind === 'separate') fields.splice(-1, 1, true);
    else fields.pop();
    return chosenIn(form) + part;
  });
}

function chosenIn(form: string): string {
  const [list] = /<w:ddList>[\s\S]*<\/w:ddList>/.exec(form) ?? [];
  if (!list) return '';
  const choice = Number(/<w:(?:result|default)\s[^>]*?w:val="(\d+)"/.exec(list)?.[1] ?? 0);
  const entries = [...list.matchAll(/<w:listEntry\s[^>]*?w:val="([^"]*)"/g)];
  return `<w:t>${entries[choice]?.[1] ?? ''}</w:t>`;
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
