import type { OtherLanguage } from './language.ts';

type Words = readonly (readonly [pattern: string, english: string])[];

/** What the sample company works on. Its documents are English. */
const topics: Readonly<Record<OtherLanguage, Words>> = {
  fr: [
    ['projets', 'my projects'],
    ['certification de securite', 'security certification'],
    ['securite', 'security'],
    ['bouees?', 'buoy'],
    ['port', 'harbor'],
    ['(?:tarifs|prix|tarification)', 'pricing'],
    ['alertes', 'alerts'],
    ['tableau de bord', 'dashboard'],
    ['(?:demenagement|bureaux?)', 'office'],
    ['partenaires', 'partners'],
    ['(?:batteries|batterie|piles?)', 'battery'],
    ['lancement', 'launch'],
    ['clients?', 'customers'],
    ['barrage', 'dam'],
    ['capteurs?', 'sensors'],
    ['antenne', 'antenna'],
    ['factures', 'invoices'],
    ['formations?', 'training'],
    ['fournisseurs?', 'suppliers'],
  ],
  ja: [
    ['(?:私の|自分の)?(?:全)?プロジェクト', 'my projects'],
    ['予算', 'budget'],
    ['セキュリティ(?:の)?認証', 'security certification'],
    ['ブイ', 'buoy'],
    ['港', 'harbor'],
    ['(?:価格|料金|値段)(?:設定)?', 'pricing'],
    ['(?:アラート|警報|通知)', 'alerts'],
    ['ダッシュボード', 'dashboard'],
    ['(?:引っ越し|引越し|移転|オフィス)', 'office'],
    ['パートナー', 'partners'],
    ['(?:電池|バッテリー)', 'battery'],
    ['(?:ローンチ|発売)', 'launch'],
    ['(?:お客様|顧客)', 'customers'],
    ['ダム', 'dam'],
    ['センサー', 'sensors'],
    ['アンテナ', 'antenna'],
    ['請求書', 'invoices'],
    ['研修', 'training'],
    ['(?:サプライヤー|仕入れ先|仕入先)', 'suppliers'],
  ],
};

const times: Readonly<Record<OtherLanguage, Words>> = {
  fr: [
    ['aujourd.hui', 'today'],
    ['demain', 'tomorrow'],
    ['hier', 'yesterday'],
    ['cette semaine', 'this week'],
    ['(?:la )?semaine prochaine', 'next week'],
    ['(?:la )?semaine (?:derniere|passee)', 'last week'],
    ['ce mois(?:-ci)?', 'this month'],
  ],
  ja: [
    ['(?:今日|本日)', 'today'],
    ['明日', 'tomorrow'],
    ['昨日', 'yesterday'],
    ['今週', 'this week'],
    ['来週', 'next week'],
    ['先週', 'last week'],
    ['今月', 'this month'],
  ],
};

export const timePattern: Readonly<Record<OtherLanguage, string>> = {
  fr: times.fr.map(([pattern]) => pattern).join('|'),
  ja: times.ja.map(([pattern]) => pattern).join('|'),
};

export function timeInEnglish(time: string, language: OtherLanguage): string | undefined {
  return times[language].find(([pattern]) => new RegExp(`^(?:${pattern})$`, 'i').test(time))?.[1];
}

/** Undefined when a part of it has no meaning here. Names stay as they are. */
export function topicInEnglish(topic: string, language: OtherLanguage): string | undefined {
  let text = language === 'fr' ? topic.replace(frenchArticles, ' ') : topic;
  for (const [pattern, english] of topics[language]) {
    const whole = language === 'fr' ? `\\b${pattern}\\b` : pattern;
    text = text.replace(new RegExp(whole, 'gi'), ` ${english} `);
  }
  // What joins two words in Japanese.
  const joined = text
    .replace(/[のと・、]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/\b(\w+) \1\b/g, '$1');
  return !joined || /[\u3040-\u30ff\u4e00-\u9fff]/.test(joined) ? undefined : joined;
}

const frenchArticles = /\b(?:les?|la|l'|une?|du|des?|d'|mes|mon|ma|nos|notre)(?: |(?<=')|$)/gi;
