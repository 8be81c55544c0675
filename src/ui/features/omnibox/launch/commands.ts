import { t } from '#i18n/i18n.ts';
import { foldText } from '#typeahead/matching/folded-text.ts';
import { makeTypeaheadResult, type TypeaheadResult } from '#typeahead/model.ts';
import { isQueryRow } from '#typeahead/ranking/row-identity.ts';
import { scoreTypeaheadResult } from '#typeahead/scoring/score-result.ts';
import { exitApp } from '#ui/shell/exit/exit-clients.ts';

/** What the application itself can do. Found by name, like the programs of the machine. */
interface Command {
  uuid: string;
  title: string;
  /** The page that the command opens. Without one, `run` does the work. */
  path?: string;
  run?: () => Promise<void>;
}

const mostCommands = 2;

function commands(): Command[] {
  return [
    { uuid: 'vesk-command-open', title: t('show_vesk'), path: '/' },
    { uuid: 'vesk-command-settings', title: t('open_settings'), path: '/settings' },
    { uuid: 'vesk-command-restart', title: t('restart_vesk'), run: () => exitApp('restart') },
    { uuid: 'vesk-command-quit', title: t('quit_vesk'), run: () => exitApp('quit') },
  ];
}

export function commandOf({ uuid }: Pick<TypeaheadResult, 'uuid'>): Command | undefined {
  return commands().find((command) => command.uuid === uuid);
}

/** Puts those whose name has words that begin like the typed ones below what is typed. */
export function withCommands(
  rows: readonly TypeaheadResult[],
  query: string,
): readonly TypeaheadResult[] {
  const typed = foldText(query).split(/\s+/).filter(Boolean);
  // One letter means nearly everything.
  if (typed.join('').length < 2) return rows;
  const score = scoreTypeaheadResult(query);
  const found = commands()
    .filter(({ title }) => {
      const words = foldText(title).split(/\s+/);
      return typed.every((text) => words.some((word) => word.startsWith(text)));
    })
    .slice(0, mostCommands)
    .map(({ uuid, title }) => {
      const row = makeTypeaheadResult('desktop-application')(uuid, { uuid, title });
      return { ...score(row), sectionId: rows.find(isQueryRow)?.sectionId };
    });
  if (found.length === 0) return rows;
  const place = rows.findLastIndex(
    (row) => isQueryRow(row) && row.sectionId === found[0]?.sectionId,
  );
  return rows.toSpliced(place + 1, 0, ...found);
}
