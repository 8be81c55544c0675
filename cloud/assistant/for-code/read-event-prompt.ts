import { findPerson, type Person, people } from '../../workspace/people.ts';
import { type Project, projects } from '../../workspace/projects.ts';

/** What a prompt about one event of a calendar says of it. */
export interface AskedEvent {
  title: string;
  attendees: Person[];
  /** Absent for meetings about no project, such as a stand-up. */
  project?: Project | undefined;
}

export function readEventPrompt(prompt: string): AskedEvent {
  const title = /^Title: (.*)$/m.exec(prompt)?.[1]?.replace(/^"|"$/g, '') ?? '';
  const emails = new Set(prompt.match(/[\w.+-]+@[\w-]+(?:\.[\w-]+)+/g));
  const project = projects.find(({ meeting, name }) => meeting === title || title.includes(name));
  return {
    title,
    attendees: people.filter(({ email }) => emails.has(email)),
    ...(project && { project }),
  };
}

/** The lead of a project decides, so they come first. */
export function byImportance({ attendees, project }: AskedEvent): Person[] {
  const lead = project && findPerson(project.lead);
  return attendees.toSorted(
    (one, other) => Number(other.email === lead?.email) - Number(one.email === lead?.email),
  );
}
