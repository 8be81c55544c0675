/**
 * Words of office life that stand for the same subject, a line each, so that a document is found by
 * what it is about. Without endings: `stemOf` takes them off. A word may belong to several subjects.
 */
const subjects = `
  vacation holiday leave off pto absence
  salary pay payroll wage compensation remuneration payslip
  bonus reward incentive
  invoice bill billing receipt payment
  budget cost expense spending finance financial
  price pricing quote rate fee
  revenue sales income turnover earning
  profit margin
  meeting call sync appointment standup huddle
  minutes notes summary recap protocol
  agenda schedule calendar timetable
  plan roadmap strategy milestone
  goal objective okr target kpi
  deadline due timeline date
  trip travel flight hotel offsite retreat journey
  hire hiring recruit recruiting candidate applicant vacancy interview
  onboard onboarding newcomer starter orientation
  resume cv
  employee staff team people colleague personnel hr
  manager lead boss supervisor executive
  customer client account buyer
  supplier vendor contractor partner
  contract agreement terms legal nda
  law legal compliance regulation policy
  rule guideline policy handbook
  security safety password login credential access
  privacy gdpr confidential
  bug issue defect error fault problem
  incident outage downtime postmortem
  fix repair patch hotfix
  ticket task todo issue action
  release launch rollout deploy deployment ship
  test testing qa check
  feature function capability
  requirement spec specification
  design mockup wireframe layout sketch prototype
  brand logo identity
  marketing campaign advert advertising promotion
  newsletter announcement news update
  website site homepage page
  app application software program
  phone mobile telephone cellphone
  picture photo image screenshot
  video recording clip film movie
  slide deck presentation keynote pitch
  spreadsheet sheet table excel
  document doc file paper text
  report analysis study findings
  survey questionnaire poll feedback
  review evaluation appraisal assessment
  research study experiment
  training course lesson workshop learning
  guide manual tutorial howto instructions
  question faq answer help support
  idea proposal suggestion brainstorm
  decision approval signoff
  risk threat danger
  order purchase procurement buying
  delivery shipping shipment logistics
  stock inventory warehouse
  office building workplace
  laptop computer notebook machine
  lunch dinner food menu canteen catering
  party celebration event
  insurance health medical doctor sick
  tax vat
  bank account loan credit
  investor funding investment shareholder
  growth increase rise
  decline decrease drop
  history archive past
  chart graph diagram figure
  data metric number statistic
  code source repository programming
  server hosting cloud infrastructure
  backup restore recovery
  translation language localization
`;

const subjectsByWord = new Map<string, number[]>();
for (const [subject, line] of subjects.trim().split('\n').entries()) {
  for (const word of line.trim().split(' ')) {
    const stem = stemOf(word);
    subjectsByWord.set(stem, [...(subjectsByWord.get(stem) ?? []), subject]);
  }
}

/** The subjects that a word in small letters stands for, as words of their own. */
export function subjectsOf(word: string): string[] {
  return (subjectsByWord.get(stemOf(word)) ?? []).map((subject) => `subject${subject}`);
}

/** Crude, but the same for all forms of most words: "policies" and "policy", "hired" and "hire". */
function stemOf(word: string): string {
  const stem = word
    .replace(/ies$/, 'y')
    .replace(/(?<=[a-z]{3})(?:ings?|ed|es|s)$/, '')
    .replace(/(?<=[a-z]{3})e$/, '');
  // "Planning" has one more "n" than "plan".
  return stem.replace(/([bdgmnprt])\1$/, '$1');
}
