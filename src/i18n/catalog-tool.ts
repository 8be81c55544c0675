/**
 * For people who write texts.
 *
 *   node src/i18n/catalog-tool.ts check [FILE…]   the whole catalog, or batches before they go in
 *   node src/i18n/catalog-tool.ts merge FILE…     checks batches and puts them into the catalog
 *
 * A batch is a JSON file of keys and texts whose name begins with its language: fr-CA-agents.json.
 * A new key comes with batches of all languages at once.
 */
import { basename } from 'node:path';
import {
  type Language,
  languages,
  readCatalogs,
  readTexts,
  writeCatalog,
} from './catalog-files.ts';
import { checkTexts, missingTexts, pluralForm, type TextProblem } from './check-texts.ts';
import { writeMessageTypes } from './generate-messages.ts';

const [command, ...files] = process.argv.slice(2);
if ((command !== 'check' && command !== 'merge') || (command === 'merge' && files.length === 0)) {
  console.error('Usage: catalog-tool.ts check [FILE…] | merge FILE…');
  process.exit(2);
}

const catalogs = readCatalogs();
const batches = files.map((file) => ({ language: languageOf(file), texts: readTexts(file) }));
for (const { language, texts } of batches) catalogs[language] = { ...catalogs[language], ...texts };

const touched = new Set(batches.flatMap(({ texts }) => Object.keys(texts).map(family)));
const problems = checkTexts(catalogs).filter(
  ({ key }) => batches.length === 0 || touched.has(family(key)),
);
for (const { language, key, problem } of problems) console.error(`${language} ${key}: ${problem}`);

if (problems.length === 0 && command === 'merge') {
  for (const language of new Set(batches.map((batch) => batch.language)))
    writeCatalog(language, catalogs[language]);
  writeMessageTypes(catalogs.en);
}

console.log(summary(problems));
process.exitCode = problems.length > 0 ? 1 : 0;

function summary(found: TextProblem[]): string {
  const missing = languages
    .map((language) => `${language} ${missingTexts(catalogs[language]).length}`)
    .join(', ');
  const result =
    found.length > 0 ? `${found.length} problems` : command === 'merge' ? 'Merged' : 'No problems';
  return `${result}. Still to be written: ${missing}.`;
}

/** The forms of a counted message are checked together. */
function family(key: string): string {
  return pluralForm(key)?.stem ?? key;
}

function languageOf(file: string): Language {
  const name = basename(file);
  const language = languages.findLast(
    (code) => name === `${code}.json` || name.startsWith(`${code}-`),
  );
  if (!language)
    throw new Error(`${name}: a batch is named after its language, as fr-CA-agents.json`);
  return language;
}
