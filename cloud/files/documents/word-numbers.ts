/** Around the number of a paragraph, in its text. No font has these signs. */
const [opening, closing] = ['\ue000', '\ue001'];

/** The number that `writeNumbers` has put before a text. */
export function splitNumber(text: string): { number: string | undefined; words: string } {
  const [all = '', number] = new RegExp(`^${opening}(.*?)${closing}`).exec(text) ?? [];
  // Cells have several paragraphs.
  const words = text.slice(all.length).replaceAll(opening, '').replaceAll(closing, ' ');
  return { number, words };
}

interface WordParts {
  document: string;
  numbering: string;
  styles: string;
}

/**
 * The document with the numbers of its paragraphs in their texts. Files hold none: whoever reads one has to count,
 * also across the text between two entries, and "4.2" may be what others refer to.
 */
export function writeNumbers({ document, numbering, styles }: WordParts): string {
  const findList = readLists(numbering, styles);
  const findStyle = readStyles(styles);
  const counts = new Map<string, number[]>();
  const begun = new Set<string>();

  const count = (paragraph: string): string | undefined => {
    const style = findStyle(valueIn(paragraph, 'pStyle'));
    const id = valueIn(paragraph, 'numId') ?? style?.id;
    const list = id === undefined ? undefined : findList(id);
    if (id === undefined || !list) return undefined;
    const ofStyle = list.levels.findIndex((level) => level?.style && level.style === style?.name);
    const place = Number(valueIn(paragraph, 'ilvl') ?? style?.level ?? Math.max(0, ofStyle));
    const level = list.levels[place];
    if (!level) return undefined;

    const numbers = counts.get(list.id) ?? [];
    counts.set(list.id, numbers);
    if (!begun.has(id)) {
      begun.add(id);
      for (const [above, start] of list.restarts) {
        numbers.length = Math.min(numbers.length, above);
        numbers[above] = start - 1;
      }
    }
    for (let above = 0; above < place; above++) numbers[above] ||= list.levels[above]?.start ?? 1;
    numbers[place] = (numbers[place] ?? level.start - 1) + 1;
    numbers.length = place + 1;
    if (level.format === 'bullet' || level.format === 'none') return undefined;
    return level.text.replace(/%(\d)/g, (_, digit: string) => {
      const other = list.levels[Number(digit) - 1];
      const format = level.isPlain ? 'decimal' : other?.format;
      return formatNumber(numbers[Number(digit) - 1] ?? other?.start ?? 1, format);
    });
  };

  return document
    .replace(/<w:pPrChange\b[\s\S]*?<\/w:pPrChange>/g, '')
    .replace(/<w:p(?:\s[^>]*)?>\s*<w:pPr>([\s\S]*?)<\/w:pPr>/g, (start, properties: string) => {
      // A paragraph that somebody has proposed to delete.
      const number = /<w:del\b/.test(properties) ? undefined : count(properties);
      return number ? `${start}<w:r><w:t>${opening}${number}${closing}</w:t></w:r>` : start;
    });
}

interface Level {
  start: number;
  format: string;
  /** With "%1" for the number of the first level, and so on. */
  text: string;
  /** All numbers in it are figures. */
  isPlain: boolean;
  /** The style whose paragraphs have this level. */
  style: string | undefined;
}

function readLists(numbering: string, styles: string) {
  const kinds = new Map(
    elements(numbering, 'abstractNum').map(({ attributes, content }) => {
      const levels: Level[] = [];
      for (const { attributes: own, content: level } of elements(content, 'lvl')) {
        levels[Number(attributeOf(own, 'ilvl'))] = {
          start: Number(valueIn(level, 'start') ?? 1),
          format: valueIn(level, 'numFmt') ?? 'decimal',
          text: valueIn(level, 'lvlText') ?? '',
          isPlain: /<w:isLgl\s*\/>/.test(level),
          style: valueIn(level, 'pStyle'),
        };
      }
      const id = attributeOf(attributes, 'abstractNumId') ?? '';
      return [id, { id, levels, link: valueIn(content, 'numStyleLink') }] as const;
    }),
  );
  const lists = new Map(
    elements(numbering, 'num').map(({ attributes, content }) => {
      const restarts = elements(content, 'lvlOverride').flatMap(
        ({ attributes: own, content: by }) => {
          const start = valueIn(by, 'startOverride');
          return start === undefined
            ? []
            : [[Number(attributeOf(own, 'ilvl')), Number(start)] as const];
        },
      );
      const kind = kinds.get(valueIn(content, 'abstractNumId') ?? '');
      return [attributeOf(attributes, 'numId') ?? '', { kind, restarts }] as const;
    }),
  );
  const findStyle = readStyles(styles);
  return (id: string) => {
    const { kind, restarts = [] } = lists.get(id) ?? {};
    // The levels may stand in another list, which a style names.
    const linked = kind?.link === undefined ? undefined : lists.get(findStyle(kind.link)?.id ?? '');
    const found = linked?.kind ?? kind;
    return found && { ...found, restarts };
  };
}

/** Gives the list that the paragraphs of a style belong to. */
function readStyles(styles: string) {
  const all = new Map(
    elements(styles, 'style').map(({ attributes, content }) => [
      attributeOf(attributes, 'styleId') ?? '',
      {
        id: valueIn(content, 'numId'),
        level: valueIn(content, 'ilvl'),
        base: valueIn(content, 'basedOn'),
      },
    ]),
  );
  return (name: string | undefined) => {
    let base = name;
    // Damaged files may have circles.
    for (let steps = 0; base !== undefined && steps < 20; steps++) {
      const style = all.get(base);
      if (style?.id !== undefined) return { name, id: style.id, level: style.level };
      base = style?.base;
    }
    return undefined;
  };
}

function formatNumber(value: number, format = 'decimal'): string {
  switch (format) {
    case 'decimalZero':
      return String(value).padStart(2, '0');
    case 'lowerLetter':
    case 'upperLetter': {
      // "aa" follows "z", and "bb" follows "aa".
      const letter = String.fromCharCode(97 + ((value - 1) % 26)).repeat(Math.ceil(value / 26));
      return format === 'upperLetter' ? letter.toUpperCase() : letter;
    }
    case 'lowerRoman':
      return toRoman(value);
    case 'upperRoman':
      return toRoman(value).toUpperCase();
    default:
      return String(value);
  }
}

const romanSigns = Object.entries({
  m: 1000,
  cm: 900,
  d: 500,
  cd: 400,
  c: 100,
  xc: 90,
  l: 50,
  xl: 40,
  x: 10,
  ix: 9,
  v: 5,
  iv: 4,
  i: 1,
});

function toRoman(value: number): string {
  let rest = Math.min(value, 9999);
  let text = '';
  for (const [sign, worth] of romanSigns) {
    for (; rest >= worth; rest -= worth) text += sign;
  }
  return text;
}

/* Programs write this markup. */

function elements(markup: string, name: string) {
  const pattern = new RegExp(`<w:${name}(\\s[^>]*)?>([\\s\\S]*?)</w:${name}>`, 'g');
  return Array.from(markup.matchAll(pattern), ([, attributes = '', content = '']) => ({
    attributes,
    content,
  }));
}

const attributeOf = (attributes: string, name: string) =>
  new RegExp(`\\sw:${name}="([^"]*)"`).exec(attributes)?.[1];

/** Of the first element of that name. */
const valueIn = (markup: string, name: string) =>
  new RegExp(`<w:${name}\\s[^>]*?w:val="([^"]*)"`).exec(markup)?.[1];
