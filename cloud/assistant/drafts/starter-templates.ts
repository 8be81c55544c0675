/** Title and sections. Clients name these templates only by their ids. */
const documents: Readonly<Record<string, readonly [title: string, ...sections: string[]]>> = {
  analysis_report: ['Analysis report: [Topic]', 'Summary', 'Method', 'Findings', 'Recommendations'],
  business_memo: ['Memo: [Topic]', 'Summary', 'What was decided', 'Next steps', 'Questions'],
  change_management_plan: [
    'Change management plan: [Change]',
    'What happened so far',
    'Who is affected',
    'Milestones',
    'Risks',
  ],
  faq_document: ['[Topic]: frequently asked questions', 'In short', 'What was decided', 'Problems'],
  marketing_blog_post: ['[Topic]', 'The situation', 'A better way', 'Results', 'Get started'],
  marketing_email_campaign: [
    'Email campaign: [Topic]',
    'News to tell',
    'First email',
    'Second email',
  ],
  meeting_summary: ['[Meeting]: summary', 'In short', 'Decisions', 'Next steps', 'Open questions'],
  product_release_notes: ['[Product]: release notes', 'New', 'Fixed', 'Known problems'],
  project_kickoff: ['[Project]: kickoff', 'Summary', 'Scope', 'Milestones', 'Risks', 'Team'],
  standard_operating_procedure_sop: [
    '[Task]: standard operating procedure',
    'Purpose',
    'Steps',
    'If there are problems',
  ],
  status_report: ['[Project]: status report', 'In short', 'Decisions', 'Next steps', 'Risks'],
  task_tracking: ['[Project]: tasks', 'Next steps', 'Blockers', 'Done'],
  team_meeting_agenda: [
    'Team meeting: [Topic]',
    'News',
    'Open tasks',
    'Decisions to make',
    'Risks',
  ],
};

/** Undefined for letters, which are written like any other, and for templates that nobody knows. */
export function starterTemplate(id: string | undefined): string | undefined {
  const [title, ...sections] = (id && Object.hasOwn(documents, id) && documents[id]) || [];
  if (!title) return undefined;
  return [`# ${title}`, ...sections.map((name) => `## ${name}\n\n[${name}]`)].join('\n\n');
}
