/*
 * Checks how wishes are split into a task, a schedule rule and remarks about what no schedule can
 * do. Nearly all tests are tables whose rows go through readPlan, first in English and then in
 * French and Japanese, where time words are put into English before the same reading. Some tables
 * compare the whole result, so an unexpected plan or remark fails them, while others match only a
 * part. A single test covers the words told to the user and the way keepHour merges two rules.
 */
import { expect, test } from 'vitest';
import { keepHour, readPlan } from './read-plan.ts';

// Each row holds the wish, the task that must remain, and the rule without its zone. Fields run
// minute, hour, day of month, month, weekday with Sunday as 0. A wish with neither an hour nor a
// part of the day gets 9 o'clock. "Ten to nine" becomes 8:50, and a bare "at 4" becomes 16, since
// hours from 1 to 5 count as afternoon unless a part of the day or a leading zero says otherwise.
test.each([
  ['Lists the open risks every Monday morning', 'Lists the open risks', '0 9 * * 1'],
  ['Every weekday at 17:30, tell me what is new', 'Tell me what is new', '30 17 * * 1,2,3,4,5'],
  ['Summarize Slack every Friday at 4pm', 'Summarize Slack', '0 16 * * 5'],
  ['On Tuesdays and Thursdays, list my tasks', 'List my tasks', '0 9 * * 2,4'],
  ['Give me a daily digest of Atlas', 'Give me a digest of Atlas', '0 9 * * *'],
  ['List the costs on the first of every month.', 'List the costs.', '0 9 1 * *'],
  ['List the costs at 8:30 every first of the month', 'List the costs', '30 8 1 * *'],
  ['Every month on the 3rd and 20th, list the costs', 'List the costs', '0 9 3,20 * *'],
  ['List my tasks every evening at half past eight', 'List my tasks', '30 20 * * *'],
  ['List my tasks every day at quarter past nine', 'List my tasks', '15 9 * * *'],
  ['Every Monday at ten to nine, list my tasks', 'List my tasks', '50 8 * * 1'],
  ['Every Monday at nine thirty, list my tasks', 'List my tasks', '30 9 * * 1'],
  ['Every Monday at 1730, list my tasks', 'List my tasks', '30 17 * * 1'],
  ['Look at 2000 stations every Monday', 'Look at 2000 stations', '0 9 * * 1'],
  ['Weekdays at 8:15 list my tasks', 'List my tasks', '15 8 * * 1,2,3,4,5'],
  ['Mon-Fri 8am: list my tasks', 'List my tasks', '0 8 * * 1,2,3,4,5'],
  ['Every Tue/Thu at 4, list my tasks', 'List my tasks', '0 16 * * 2,4'],
  ['Thursdays after lunch: which tasks are late?', 'Which tasks are late?', '0 13 * * 4'],
  ['Every Monday before 18:00, list my tasks', 'List my tasks', '0 17 * * 1'],
  ['Every Monday at 9h30 list my tasks', 'List my tasks', '30 9 * * 1'],
  ['Every Monday 4pm list my tasks', 'List my tasks', '0 16 * * 1'],
  ['List my tasks every day at 4 in the afternoon', 'List my tasks', '0 16 * * *'],
  ['Every Monday at 9, track time and costs', 'Track time and costs', '0 9 * * 1'],
  ['Tell me at 9 every day what time it is', 'Tell me what time it is', '0 9 * * *'],
  ['Look at 4 stations every Monday', 'Look at 4 stations', '0 9 * * 1'],
  ['Every day at 9, IT tickets', 'IT tickets', '0 9 * * *'],
  ['Every day at 9 local time, list my tasks', 'List my tasks', '0 9 * * *'],
  ['Every Monday at 9 in Slack, list my tasks', 'In Slack, list my tasks', '0 9 * * 1'],
  [
    'Every day at 8, list news for our weekly digest',
    'List news for our weekly digest',
    '0 8 * * *',
  ],
  ['List the events in London every Monday', 'List the events in London', '0 9 * * 1'],
  ['Every week on Thursday at 3pm, list my tasks', 'List my tasks', '0 15 * * 4'],
  ['List my tasks on Monday and Thursday every week', 'List my tasks', '0 9 * * 1,4'],
  ['Every Mon, Wed and Fri, list my tasks', 'List my tasks', '0 9 * * 1,3,5'],
  ['Every Friday to Monday, list my tasks', 'List my tasks', '0 9 * * 0,1,5,6'],
  ['Every weekday except Friday at 8, list my tasks', 'List my tasks', '0 8 * * 1,2,3,4'],
  ['Every day at 8 except weekends, list my tasks', 'List my tasks', '0 8 * * 1,2,3,4,5'],
  ['Every Monday in the afternoon, list my tasks', 'List my tasks', '0 14 * * 1'],
  ['Sum up what happens on Mondays every Friday', 'Sum up what happens on Mondays', '0 9 * * 5'],
  [
    'List what is due from Monday to Friday every Sunday',
    'List what is due from Monday to Friday',
    '0 9 * * 0',
  ],
  [
    'Every Friday list what is due by the end of the month',
    'List what is due by the end of the month',
    '0 9 * * 5',
  ],
  ['Sum up my week every Monday:\n- Only Atlas', 'Sum up my week:\n- Only Atlas', '0 9 * * 1'],
])('%s', (wish, task, rule) => {
  // The plan is taken out so that the rest can be compared as a whole.
  const { plan, ...found } = readPlan(wish, 'Europe/Paris');
  // Only the task may be left: a remark on one of these wishes would fail here, since they can all
  // be planned as they are said.
  expect(found).toEqual({ task });
  // None of these wishes names a place, so the zone handed in must be the one in the rule.
  expect(plan?.rule).toBe(`CRON_TZ=Europe/Paris ${rule}`);
});

// The hour is kept as said and only the zone changes, so 4 pm in London stays 16. "UTC+2" becomes
// "Etc/GMT-2" because zone names of that family count their sign the other way round.
test.each([
  ['Every Friday at 4 pm London time, send me the news', 'Europe/London 0 16 * * 5'],
  ['Send me the news at 9:30 in New York every day', 'America/New_York 30 9 * * *'],
  ['Send me the news every day at 9 (são paulo time)', 'America/Sao_Paulo 0 9 * * *'],
  ['Send me the news at 7 every Friday, Pacific time', 'America/Los_Angeles 0 7 * * 5'],
  ['Every day at 4pm (london) send me the news', 'Europe/London 0 16 * * *'],
  ['Send me the news every day at 9 am CET', 'Europe/Brussels 0 9 * * *'],
  ['Every day at 9:00 UTC+2 send me the news', 'Etc/GMT-2 0 9 * * *'],
  ['every day 9 am est send me the news', 'America/New_York 0 9 * * *'],
  ['Every day at 18:00 Tokyo, send me the news', 'Asia/Tokyo 0 18 * * *'],
])('a named place belongs to the schedule: %s', (wish, rule) => {
  // The user's zone is Tokyo here, so a place that was overlooked would show up as a wrong zone.
  // The row that names Tokyo itself can only prove that the word leaves the task.
  const { plan, ...found } = readPlan(wish, 'Asia/Tokyo');
  expect(found).toEqual({ task: 'Send me the news' });
  expect(plan?.rule).toBe(`CRON_TZ=${rule}`);
});

// Rows with a rule are planned in part and say what was left out. Rows with undefined get no plan
// at all. "At 9 and 5 pm" keeps 9 and reports "5 pm", for one rule has one hour, and the 31st is
// planned with a warning because days above 28 are missing from some months.
test.each([
  ['List my tasks every Friday at 4 pm Springfield time', 'UTC 0 16 * * 5', 'in “Springfield”'],
  ['every friday at 4pm gotham time list my tasks', 'UTC 0 16 * * 5', 'in “gotham”'],
  ['List my tasks every day at 9 and noon', 'UTC 0 9 * * *', '“noon”'],
  ['List my tasks every day at 9 and 5 pm', 'UTC 0 9 * * *', 'once a day, so “5 pm”'],
  [
    'Every Monday at 8 and every Friday at 2 pm, list my tasks',
    'UTC 0 8 * * 1',
    'add “every Friday at 2 pm”',
  ],
  ['List my tasks on the 31st of every month', 'UTC 0 9 31 * *', 'Months without that day'],
  ['List my tasks on the last Friday of every month', undefined, 'on the last Friday of every'],
  ['List my tasks at the end of every month at 5 pm', undefined, 'at the end of every month'],
  ['List my tasks every other Tuesday', undefined, 'every other Tuesday'],
  ['List my tasks biweekly on Thursdays', undefined, 'biweekly on Thursdays'],
  ['List my tasks every last Friday', undefined, 'every last Friday'],
  ['Every Monday until June, list my tasks', 'UTC 0 9 * * 1', 'No schedule can say “until June”'],
  [
    'Every morning at 8 and every evening at 6 list my tasks',
    'UTC 0 8 * * *',
    'every evening at 6',
  ],
  ['Every day at 9, 1 pm and 5 pm list my tasks', 'UTC 0 9 * * *', '“1 pm and 5 pm”'],
  ['End of every month: list my tasks', undefined, 'the end of every month'],
  ['Tomorrow at 9, list my tasks', undefined, 'Tomorrow at 9'],
])('says what can’t be done: %s', (wish, rule, remark) => {
  // Remarks are absent when there are none, so the default lets the last check fail with a
  // readable difference.
  const { task, plan, remarks = [] } = readPlan(wish, 'UTC');
  // Even what can't be scheduled must leave the task, or the agent would read it as part of its
  // work.
  expect(task).toBe('List my tasks');
  // An undefined rule stays undefined here, which then demands that there is no plan.
  expect(plan?.rule).toBe(rule && `CRON_TZ=${rule}`);
  // Exactly one remark is allowed, so a limit that is reported twice fails as well.
  expect(remarks).toEqual([expect.stringContaining(remark)]);
});

test('what is told is what the rule says', () => {
  // Two hours are 120 minutes. The rule counts in minutes, while the words go back to hours
  // because 120 divides evenly by 60.
  expect(readPlan('Look every two hours', 'UTC').plan).toEqual({
    rule: '@every 120m',
    told: 'every 2 hours',
  });
  // No clock is named, so the part of the day gives the hour: evening stands for 18.
  expect(readPlan('Look each evening', 'UTC').plan?.told).toBe('every day at 6:00 PM');
  // The wish names no hour, which marks the plan as open. Only then does keepHour take over an
  // earlier one. The empty fallback merely satisfies the type.
  const plan = readPlan('Every Monday', 'UTC').plan ?? { rule: '', told: '' };
  // The weekday comes from the new wish, the hour and zone from the earlier rule. The city is told
  // because that zone differs from the plan's UTC. The mark for an open hour is gone, since the
  // hour is now settled.
  expect(keepHour(plan, 'CRON_TZ=Asia/Tokyo 30 8 * * 5')).toEqual({
    rule: 'CRON_TZ=Asia/Tokyo 30 8 * * 1',
    told: 'every Monday at 8:30 AM (Tokyo)',
  });
});

// Time words alone make no schedule: these days and hours belong to an event or to the matter
// asked about. "Every quarter" is passed over because "of" stands before it.
test.each([
  'Prepare the meeting on Monday',
  'Tell me what every team has spent',
  'Collect last week’s questions',
  'Meet at 9',
  'List the costs since the first of the month',
  'Tell me what time the Berlin meeting is',
  'Compare the targets of every quarter',
])('plans nothing: %s', (wish) => {
  // Equality with the bare wish also shows that it comes back word for word, with neither plan nor
  // remarks.
  expect(readPlan(wish, 'UTC')).toEqual({ task: wish });
});

// The task must come back in the user's own language although the times are read in English.
// Several rows come in pairs that differ in what a time belongs to: an hour behind "毎日" sets the
// start, but "18時以降" describes the mails and leaves the start at 9.
test.each([
  ['fr', 'Liste mes tâches chaque matin à 8 h 30', 'Liste mes tâches', '30 8 * * *'],
  ['fr', 'Du lundi au jeudi vers 17h45, liste mes tâches', 'Liste mes tâches', '45 17 * * 1,2,3,4'],
  ['ja', '毎朝8時に、週末を除いてタスクを教えて', 'タスクを教えて', '0 8 * * 1,2,3,4,5'],
  ['fr', 'Tous les vendredis à 16h, liste mes tâches', 'Liste mes tâches', '0 16 * * 5'],
  ['fr', 'Liste mes tâches le 3 de chaque mois', 'Liste mes tâches', '0 9 3 * *'],
  ['ja', '毎週月曜日の午後3時半にタスクを教えて', 'タスクを教えて', '30 15 * * 1'],
  ['fr', 'Liste mes tâches les lundis et jeudis à 17:30', 'Liste mes tâches', '30 17 * * 1,4'],
  ['fr', 'Chaque jour à 5 h de l’après-midi, liste mes tâches', 'Liste mes tâches', '0 17 * * *'],
  ['fr', 'Du lundi au vendredi à neuf heures, les ventes', 'Les ventes', '0 9 * * 1,2,3,4,5'],
  ['fr', 'Tous les jours ouvrés à 7h30, les ventes', 'Les ventes', '30 7 * * 1,2,3,4,5'],
  ['fr', 'Tous les lundis avant 9 h, les ventes', 'Les ventes', '0 8 * * 1'],
  ['ja', '毎週木曜の昼食後にタスクを教えて', 'タスクを教えて', '0 13 * * 4'],
  ['fr', 'Les ventes chaque jour à minuit', 'Les ventes', '0 0 * * *'],
  ['ja', '毎朝タスクを教えて', 'タスクを教えて', '0 9 * * *'],
  ['ja', '毎日夜８時にタスクを教えて', 'タスクを教えて', '0 20 * * *'],
  ['ja', 'タスクを毎週火曜日と木曜日の10時に教えて', 'タスクを教えて', '0 10 * * 2,4'],
  ['ja', '毎日正午に3時間の会議をまとめて', '3時間の会議をまとめて', '0 12 * * *'],
  ['fr', 'Une semaine sur deux, liste mes tâches', 'Liste mes tâches', '0 9 1,15 * *'],
  ['fr', 'Tous les jours sauf le dimanche, les ventes', 'Les ventes', '0 9 * * 1,2,3,4,5,6'],
  ['fr', 'Du lundi au jeudi à 9 h, les ventes', 'Les ventes', '0 9 * * 1,2,3,4'],
  ['ja', '毎週火曜から木曜の9時にタスクを教えて', 'タスクを教えて', '0 9 * * 2,3,4'],
  ['ja', '隔週でタスクを教えて', 'タスクを教えて', '0 9 1,15 * *'],
  ['ja', '毎週月・水・金の9時にタスクを教えて', 'タスクを教えて', '0 9 * * 1,3,5'],
  ['ja', '毎週日報をまとめて', '日報をまとめて', '0 9 * * 1'],
  ['ja', '毎月1日と15日の10時にタスクを教えて', 'タスクを教えて', '0 10 1,15 * *'],
  ['ja', '月曜から金曜の毎朝8時にタスクを教えて', 'タスクを教えて', '0 8 * * 1,2,3,4,5'],
  ['ja', '毎週木曜日の午後三時にタスクを教えて', 'タスクを教えて', '0 15 * * 4'],
  ['ja', '毎週火曜の午後にタスクを教えて', 'タスクを教えて', '0 14 * * 2'],
  ['ja', '毎日18時以降のメールをまとめて', '18時以降のメールをまとめて', '0 9 * * *'],
  ['fr', 'Le 1er et le 15 de chaque mois, les ventes', 'Les ventes', '0 9 1,15 * *'],
  ['fr', 'En semaine à neuf heures et quart, les ventes', 'Les ventes', '15 9 * * 1,2,3,4,5'],
  ['fr', 'Chaque matin du lundi au jeudi à 8 h, les ventes', 'Les ventes', '0 8 * * 1,2,3,4'],
  [
    'fr',
    'Tous les jours à 8 h, mais pas le dimanche, les ventes',
    'Les ventes',
    '0 8 * * 1,2,3,4,5,6',
  ],
  ['fr', 'À tous les lundis en fin de journée, les ventes', 'Les ventes', '0 17 * * 1'],
  ['fr', 'Tous les lundis 13h30, les ventes', 'Les ventes', '30 13 * * 1'],
  ['fr', 'À la fin de chaque semaine, les ventes', 'Les ventes', '0 16 * * 5'],
  [
    'fr',
    'Chaque lundi, les ventes depuis le 1er du mois',
    'Les ventes depuis le 1er du mois',
    '0 9 * * 1',
  ],
  ['fr', 'Chaque lundi, les ventes de 9 h à 17 h', 'Les ventes de 9 h à 17 h', '0 9 * * 1'],
  ['fr', 'Chaque vendredi, les ventes faites le lundi', 'Les ventes faites le lundi', '0 9 * * 5'],
  ['fr', 'Chaque lundi à quinze heures trente, les ventes', 'Les ventes', '30 15 * * 1'],
  ['fr', 'Chaque lundi à 9 h moins dix, les ventes', 'Les ventes', '50 8 * * 1'],
  ['ja', '毎日9時15分前にタスクを教えて', 'タスクを教えて', '45 8 * * *'],
  ['ja', '毎月十五日の9時にタスクを教えて', 'タスクを教えて', '0 9 15 * *'],
  ['ja', '水曜日を除く平日の9時にタスクを教えて', 'タスクを教えて', '0 9 * * 1,2,4,5'],
  ['ja', '毎日、月曜日以外の会議をまとめて', '月曜日以外の会議をまとめて', '0 9 * * *'],
  ['ja', '毎週月曜以外にタスクを教えて', 'タスクを教えて', '0 9 * * 0,2,3,4,5,6'],
  ['ja', '金曜日の午後3時に毎週タスクを教えて', 'タスクを教えて', '0 15 * * 5'],
  ['ja', '毎日夜中の12時にタスクを教えて', 'タスクを教えて', '0 0 * * *'],
  ['ja', '毎日3:30PMにタスクを教えて', 'タスクを教えて', '30 15 * * *'],
] as const)('times in other languages (%s): %s', (language, wish, task, rule) => {
  const found = readPlan(wish, 'UTC', language);
  // This matches only the named parts, so a remark beside the plan would go unnoticed here.
  expect(found).toMatchObject({ task, plan: { rule: `CRON_TZ=UTC ${rule}` } });
});

test.each([
  ['fr', 'Chaque jour à 9 h, heure de l’Est, les ventes', 'America/New_York'],
  ['ja', '毎日ロンドン時間の9時に売上を教えて', 'Europe/London'],
] as const)(
  'a place named in other languages (%s) belongs to the schedule',
  (language, wish, zone) => {
    // The zone handed in is UTC, so the expected one can only come from the place in the wish.
    const { plan } = readPlan(wish, 'UTC', language);
    expect(plan?.rule).toBe(`CRON_TZ=${zone} 0 9 * * *`);
  },
);

// The first hour is planned and the second must not vanish silently, whether it shares the days of
// the first or has days of its own.
test.each([
  ['fr', 'Chaque jour à 9 h et à 17 h, liste mes tâches', 'Liste mes tâches'],
  ['fr', 'Chaque lundi à 9 h et chaque jeudi à 17 h, liste mes tâches', 'Liste mes tâches'],
  ['ja', '毎週月曜日の9時と毎週木曜日の17時にタスクを教えて', 'タスクを教えて'],
  ['ja', '平日の午前9時と午後5時にタスクを教えて', 'タスクを教えて'],
  ['ja', '毎週月曜の朝9時と金曜の夕方5時にタスクを教えて', 'タスクを教えて'],
] as const)('of two hours in other languages (%s), the second is told', (language, wish, task) => {
  const { remarks, ...found } = readPlan(wish, 'UTC', language);
  // The blanks around "0 9" pin minute and hour without fixing the days, which differ between the
  // rows.
  expect(found).toMatchObject({ task, plan: { rule: expect.stringContaining(' 0 9 ') } });
  // The remark tells the second hour in English, whichever language the wish was in.
  expect(remarks).toEqual([expect.stringContaining('5:00 PM')]);
});

// The third column is the exact part of the wish that must be quoted. A rule can't express such
// days, and an approximate plan would start the agent on wrong ones.
test.each([
  ['fr', 'Le dernier vendredi du mois, liste mes tâches', 'Le dernier vendredi du mois'],
  ['fr', 'Liste mes tâches un lundi sur deux', 'un lundi sur deux'],
  ['ja', '隔週の月曜日の9時にタスクを教えて', '隔週の月曜日'],
  ['ja', '毎月最終営業日にタスクを教えて', '毎月最終営業日'],
  ['ja', '2週間に1回、月曜日の9時にタスクを教えて', '2週間に1回、月曜日'],
  ['fr', 'Chaque mois, le premier lundi, liste mes tâches', 'Chaque mois, le premier lundi'],
] as const)('says in the user’s words what can’t be done (%s): %s', (language, wish, said) => {
  const { plan, remarks } = readPlan(wish, 'UTC', language);
  expect(plan).toBeUndefined();
  // The quotation marks belong to the check: they prove that these words and no others around them
  // are quoted, untranslated.
  expect(remarks).toEqual([expect.stringContaining(`“${said}”`)]);
});

// An hour without repeating days is that of the meeting, so nothing is taken out and nothing is
// remarked on.
test.each([
  ['fr', 'Prépare la réunion à 17 h'],
  ['ja', '17時の会議の準備をして'],
] as const)('hours of what comes once (%s) stay as they are', (language, wish) => {
  expect(readPlan(wish, 'UTC', language)).toEqual({ task: wish });
});
