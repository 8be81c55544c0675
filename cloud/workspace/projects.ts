/**
 * Holds the projects of the sample company as constant data, and tells who works on them and when
 * they meet. People stand in it as plain names, the lead apart from the members; `teamOf` joins
 * the two, and `projectsWith` searches what it returns. Times of meetings aren't stored but follow
 * from the place of a project in `projects`. The order of that list is therefore part of the data:
 * an entry that is inserted or moved shifts the meetings of others, while one added at the end
 * leaves them alone.
 */
export interface Project {
  /**
   * For people to read. The channel can't be worked out from it, and so is stored as well: "Harbor
   * Buoy 2" has `harbor-buoy`, but "Northern Utilities rollout" has `customer-northern`.
   */
  name: string;
  /** The project's channel in the chat application. Ids and addresses of its items are made from it. */
  channel: string;
  /** Short, for the numbers of its issues. */
  key: string;
  /**
   * A full name. It isn't repeated in `members`, because `teamOf` puts it in front of them and
   * would then return it twice.
   */
  lead: string;
  /**
   * Full names of everyone but the lead. `projectsWith` compares them as they stand, so an accent
   * that is left out here hides the project from that person. Their order is kept by `teamOf`,
   * from its second entry on.
   */
  members: readonly string[];
  /**
   * One whole sentence with a full stop, unlike the entries of `tasks`, which have none.
   */
  goal: string;
  /** What people write to each other about it; every line stands on its own. */
  news: readonly string[];
  /**
   * Whole sentences that make sense without the others. They have to agree with the rest of the
   * project: pilot units of the buoy are assembled in the company, which fits the task to order
   * probes for the pilot series.
   */
  decisions: readonly string[];
  /**
   * Whole sentences, as in `decisions`. Some take up a fact from `news`, so change both together:
   * the budget warns of dearer oxygen probes because its news says that most of the hardware money
   * went into them.
   */
  risks: readonly string[];
  /**
   * Each begins with a verb and has no full stop, like the title of an issue. Numbers in them
   * follow from the other lists: in the Northern Utilities rollout 74 stations are in service and
   * acceptance tests are done in groups of ten, so the test to prepare is for stations 75 to 84.
   * Whoever changes one of these numbers has to change the others.
   */
  tasks: readonly string[];
  /**
   * Only the title. Day, time and room come from `meetingPlanOf`, which doesn't look at this text,
   * so other words here don't move the meeting.
   */
  meeting: string;
  /**
   * Both parts are strings, so the compiler doesn't notice when they are swapped: the title comes
   * first, then the address.
   */
  link: readonly [title: string, address: string];
  /** Files that only this project has. Paths count from its folder. */
  files?: readonly { path: string; mimeType: string; text: string }[];
}

/** Names, that of the lead first. */
export function teamOf({ lead, members }: Project): string[] {
  // A new array at each call: a caller can sort or extend it without changing the project. For
  // "Harbor Buoy 2" it has five names, Tomás Rivera and then the four members.
  return [lead, ...members];
}

/**
 * Finds the projects that somebody leads or is a member of, in the order of `projects`: "Daniel
 * Okafor" gives Atlas pricing, Pine Street office and Company budget. Only the whole name counts,
 * with its accents. A name that is in no project gives an empty list and no error.
 */
export function projectsWith(name: string): Project[] {
  // `projects` is declared further down as a constant. That works because this line runs only when
  // somebody calls the function; a call made while the module is still loading, before that list
  // exists, would throw.
  return projects.filter((project) => teamOf(project).includes(name));
}

/** When and where the meeting of a project takes place each week: the same for all who are there. */
export function meetingPlanOf(project: Project) {
  // Searches for the object itself, not for one with the same contents, so the project has to be
  // an entry of `projects`. A copy isn't found and has the index -1. That throws nothing, but
  // gives a plan outside the usual range: weekday 1 + (-1 % 5) = 0, and a start at (10 - 3) * 60 =
  // 420, seven in the morning.
  const index = projects.indexOf(project);
  // Weekdays go round from Monday to Friday, and meetings start on the hour from 10 to 14 o'clock.
  // The start moves by two hours from one project to the next, and by one more after every five.
  // Without that extra hour the sixth project would meet on Monday at 10 like the first: index 5
  // gives (10 + 1) % 5 = 1, so it starts at 11, just when the first one's hour is over. Day and
  // start together repeat only after 25 projects: index 25 gives (50 + 5) % 5 = 0, Monday at 10
  // again.
  return {
    /** 1 is Monday. */
    weekday: 1 + (index % 5),
    /** Minutes since midnight. */
    from: (10 + ((index * 2 + Math.floor(index / 5)) % 5)) * 60,
    minutes: index % 2 ? 30 : 60,
    /** Online without one. */
    room: index % 3 === 2 ? 'Harbour room' : undefined,
  };
}

/** What Brightwater, which measures the water of rivers and harbours, is working on. */
export const projects: readonly Project[] = [
  {
    name: 'Harbor Buoy 2',
    channel: 'harbor-buoy',
    key: 'BUOY',
    lead: 'Tomás Rivera',
    members: ['Lukas Weber', 'Mei Tanaka', 'Ethan Brooks', 'Maya Lindqvist'],
    goal: 'Ship a buoy that measures turbidity, salinity and oxygen for two years on one battery.',
    news: [
      'The third prototype survived six weeks in the harbour with only a light coat of algae.',
      'Battery life in the cold chamber is now 25 months, one more than we promised.',
      'The antenna moved two centimetres up, and the signal no longer drops in high waves.',
      'The supplier of the oxygen probe can deliver 400 pieces by the middle of next month.',
    ],
    decisions: [
      'The housing stays yellow: harbour masters want to see it from a hundred metres.',
      'Units for the pilot are assembled here, the series by our partner.',
    ],
    risks: ['The probe has a single supplier.', 'Certification for seawater takes eight weeks.'],
    tasks: [
      'Measure power use while sending in bad weather',
      'Replace the seal of the battery compartment',
      'Write the calibration guide for field engineers',
      'Order probes for the pilot series',
    ],
    meeting: 'Buoy hardware review',
    link: ['Seawater certification, step by step', 'https://standards.example/seawater'],
  },
  {
    name: 'Tidewatch dashboard',
    channel: 'tidewatch',
    key: 'TIDE',
    lead: 'Maya Lindqvist',
    members: ['Haruka Ishida', 'Clara Nováková', 'Priya Raman', 'Zoe Papadakis'],
    goal: 'Let a plant operator see within ten seconds whether the water needs attention.',
    news: [
      'In five of six interviews operators found the alarm history without help.',
      'The new start page loads in 0.8 seconds, down from 3.1.',
      'Haruka has redrawn the charts so that they can be told apart without colour.',
      'Two customers asked for a printed weekly summary; we are trying it with them.',
      'The launch is on the 15th: first six plants get the new start page, a week later everybody.',
    ],
    decisions: [
      'The map leaves the start page and gets a page of its own.',
      'Thresholds are set by site, not by sensor.',
    ],
    risks: [
      'Old browsers in control rooms don’t draw the new charts.',
      'Operators may miss the map.',
    ],
    tasks: [
      'Let operators silence an alarm for an hour',
      'Test the charts on the control-room screens',
      'Rewrite the empty states',
      'Measure how long the first chart takes',
    ],
    meeting: 'Tidewatch design critique',
    link: ['Charts that work without colour', 'https://design.example/accessible-charts'],
  },
  {
    name: 'Northern Utilities rollout',
    channel: 'customer-northern',
    key: 'NORTH',
    lead: 'Élise Gagnon',
    members: ['Noah Feldman', 'Kenji Mori', 'Rosa Jiménez', 'Mateo Vargas'],
    goal: 'Bring 120 measuring stations of Northern Utilities into service before the spring floods.',
    news: [
      '74 of 120 stations are in service; the last eleven went up in three days.',
      'Two stations near the dam lose their connection at night. Kenji is on his way there.',
      'The operators’ training had 31 participants and a score of 4.7 out of 5.',
      'Their new head of operations, Ms Sørensen, wants a monthly report on one page.',
    ],
    decisions: [
      'Stations above the tree line get the larger solar panel.',
      'The acceptance test is done in groups of ten stations.',
    ],
    risks: [
      'Snow closes the upper road until March.',
      'The contract ends the discount if we are late.',
    ],
    tasks: [
      'Find out why the stations at the dam go silent',
      'Prepare the acceptance test for stations 75 to 84',
      'Translate the quick guide into French',
      'Agree on dates for the second training',
    ],
    meeting: 'Northern Utilities weekly call',
    link: ['Road conditions in the north', 'https://roads.example/north'],
  },
  {
    name: 'Atlas pricing',
    channel: 'atlas-pricing',
    key: 'ATLAS',
    lead: 'Oliver Ashworth',
    members: ['Amara Diallo', 'Maya Lindqvist', 'Daniel Okafor', 'Nadia Haddad'],
    goal: 'Replace the price per sensor by a price per site that customers can predict.',
    news: [
      'With the new prices 83 of our 97 customers would pay the same or less.',
      'Revenue would fall by 2% in the first year and grow by 9% in the second.',
      'Legal has no objection to moving contracts over at their renewal.',
      'Sales wants an example for each size of customer before the announcement.',
    ],
    decisions: [
      'Existing customers keep their price until their contract is renewed.',
      'There are three sizes of site, not five.',
    ],
    risks: ['Small customers with many sensors pay more.', 'The invoices need a new layout.'],
    tasks: [
      'Calculate the new price for every customer',
      'Write answers to the ten most likely questions',
      'Change the layout of invoices',
      'Review the contract texts',
    ],
    meeting: 'Atlas pricing decision',
    link: ['How utilities buy software', 'https://research.example/utilities-buying'],
  },
  {
    name: 'Beacon mobile alerts',
    channel: 'beacon-mobile',
    key: 'BEACON',
    lead: 'Pavel Dvořák',
    members: ['Arjun Mehta', 'Haruka Ishida', 'Mateo Vargas'],
    goal: 'Wake the right person within a minute when a measurement leaves its range.',
    news: [
      'Alerts now arrive after 14 seconds on average, and 38 at the worst.',
      'Half of all alerts came from five badly placed sensors. We now say so in the app.',
      'The beta has 212 users at nine customers.',
      'Handing an alert to a colleague takes one tap instead of four.',
    ],
    decisions: [
      'Nobody is woken for a sensor that is being serviced.',
      'An alert that nobody takes goes to the next person after five minutes.',
    ],
    risks: ['Phones in power-saving mode delay alerts.', 'We depend on two notification services.'],
    tasks: [
      'Show who is on call this week',
      'Repeat an alert that nobody has taken',
      'Test alerts with the phone in power-saving mode',
    ],
    meeting: 'Beacon beta feedback',
    link: ['On-call without burnout', 'https://reading.example/on-call'],
  },
  {
    name: 'Security certification',
    channel: 'security-certification',
    key: 'SEC',
    lead: 'Samuel Adeyemi',
    members: ['Ingrid Halvorsen', 'Nadia Haddad', 'Victor Lemaire', 'Arjun Mehta'],
    goal: 'Pass the audit for the security certificate that public utilities ask for.',
    news: [
      'The first internal audit found four gaps; three of them are closed.',
      'All laptops are encrypted, and lost ones can be erased from afar.',
      'The auditors come for two days at the end of next month.',
      'Everyone has finished the training except six people, who have got a reminder.',
    ],
    decisions: [
      'Access to customer data ends after 90 days and has to be asked for again.',
      'Visitors sign in at the front desk.',
    ],
    risks: ['Our list of suppliers is incomplete.', 'The backup was never restored as a whole.'],
    tasks: [
      'Restore the whole backup once and write down how',
      'Complete the list of suppliers',
      'Check who has access to customer data',
    ],
    meeting: 'Audit preparation',
    link: ['What auditors ask first', 'https://audit.example/first-questions'],
  },
  {
    name: 'Pine Street office',
    channel: 'pine-street',
    key: 'PINE',
    lead: 'Yara Mansour',
    members: ['Victor Lemaire', 'Hannah Doyle', 'Daniel Okafor'],
    goal: 'Move 60 people to Pine Street over one weekend without losing a working day.',
    news: [
      'The lease is signed, and we get the keys on the first of the month.',
      'There is room for a workshop with a water basin on the ground floor.',
      'The survey shows that people want quiet rooms more than a bigger kitchen.',
      'The movers need three trucks, and boxes packed by Thursday evening.',
    ],
    decisions: [
      'Teams sit together; nobody has an office of their own.',
      'Dogs stay welcome on Fridays.',
    ],
    risks: [
      'The internet line may be two weeks late.',
      'The lift is too small for the test basin.',
    ],
    tasks: [
      'Order desks for the second floor',
      'Ask the landlord about bicycle stands',
      'Plan who sits where',
    ],
    meeting: 'Office move planning',
    link: ['Plants that survive an office', 'https://plants.example/office'],
  },
  {
    name: 'River partners programme',
    channel: 'river-partners',
    key: 'RIVER',
    lead: 'Callum Reid',
    members: ['Sofia Marchetti', 'Amara Diallo', 'Freya Lindholm', 'Rosa Jiménez'],
    goal: 'Win twelve engineering firms that install and look after our stations.',
    news: [
      'Seven firms have signed, and two more are reading the contract.',
      'The first partner put up nine stations without a visit from us.',
      'Freya’s talk about reading a river had 140 listeners at the spring fair.',
      'Partners ask for spare parts within 48 hours. Today we need four days.',
    ],
    decisions: [
      'Partners are trained before they get the price list.',
      'Each partner has one region to itself for the first year.',
    ],
    risks: ['Partners could also install our competitors’ stations.', 'Spare parts are scarce.'],
    tasks: [
      'Write the installation handbook for partners',
      'Set up a store of spare parts in the south',
      'Invite partners to the summer fair',
    ],
    meeting: 'Partner programme check-in',
    link: ['Maps of all river basins', 'https://maps.example/river-basins'],
  },
  {
    name: 'Company budget',
    channel: 'budget',
    key: 'BUDGET',
    lead: 'Oliver Ashworth',
    members: ['Daniel Okafor', 'Ingrid Halvorsen', 'Amara Diallo', 'Ethan Brooks'],
    goal: 'Agree on a budget for the year that every team can plan with.',
    news: [
      'The draft of the budget comes to €6.4 million, 8% more than last year.',
      'Hardware has spent €310,000 of its €420,000; most of it went into oxygen probes.',
      'The office move stays €15,000 below its budget, as the landlord pays for the painting.',
      'Sales and partners share one budget from now on, so that we pay for each fair only once.',
    ],
    decisions: [
      'Every team gets its budget for the whole year and decides what to buy first.',
      'Anything above €20,000 needs Daniel’s signature.',
    ],
    risks: [
      'A late rollout in the north would cost us €90,000.',
      'Prices of oxygen probes may rise by a tenth.',
    ],
    tasks: [
      'Compare the budget with what was spent each month',
      'Ask every team for its largest purchases',
      'Explain the budget at the all-hands meeting',
    ],
    meeting: 'Budget review',
    link: ['Budgets that teams can keep', 'https://reading.example/team-budgets'],
    files: [
      {
        path: 'Budget by team.csv',
        mimeType: 'text/csv',
        text: [
          'team,budget,spent',
          'Hardware,420000,310000',
          'Software,1850000,1390000',
          'Sales and partners,980000,702000',
          'Customer success,760000,548000',
          'Office and people,540000,401000',
        ].join('\n'),
      },
    ],
  },
];
