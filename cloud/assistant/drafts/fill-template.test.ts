/*
 * Fills templates with what is known of one sample project, as one account sees it, and checks
 * where the passages land and which of the template's own words survive. The cases share one
 * opened company, closed after the last.
 */
import { afterAll, expect, it } from 'vitest';
import { projects } from '../../workspace/projects.ts';
import { materialOf } from '../project-material.ts';
import { openSampleCompany } from '../testing/talk.ts';
import { fillTemplate } from './fill-template.ts';
import { starterTemplate } from './starter-templates.ts';

const company = await openSampleCompany();
afterAll(() => company.close());

it('keeps what a team has written in its own template, and lets a letter begin with its greeting', () => {
  const [project] = projects.filter(({ name }) => name === 'Harbor Buoy 2');
  if (!project) throw new Error('No such project');
  const material = materialOf(project, company.contextOf('account-maya-lindqvist'));
  const end = 'Please sign on page 2.\n\nKind regards,\n[name]';
  const offer = `# Offer for [customer]\n\nDear [customer],\n\n## Next steps\n\n- [First step]\n\n${end}`;
  const filled = fillTemplate(offer, project.name, material, { isOfUser: true });
  // "Next steps" asks for tasks. They replace the open "- [First step]", and the team's own words
  // from "Please sign" on stay below them. "[customer]" stays too, as a team's headings take the
  // project only in places for a subject.
  expect(filled).toMatch(/^# Offer for \[customer\]\n[\s\S]+## Next steps\n\n- \w/);
  expect(filled).toContain(`\n\n${end}`);
  const letter = fillTemplate(`Dear [customer],\n\n${end}`, project.name, material, {
    isOfUser: true,
  });
  expect(letter).toMatch(/^Dear \[customer\],\n\n\w[^\n]+\n\nPlease sign/);
});

it.each([
  ['en', /# Harbor Buoy 2: kickoff\s+## Why we do this\s+Ship a buoy.+## Risks\s+- The probe/s],
  ['fr', /## Pourquoi ce projet\s+Ship a buoy.+## Risques\s+- The probe/s],
  ['ja', /## 取り組む理由\s+Ship a buoy.+## リスク\s+- The probe/s],
] as const)('a kickoff says why, and what could go wrong: %s', (language, expected) => {
  const [project] = projects.filter(({ name }) => name === 'Harbor Buoy 2');
  if (!project) throw new Error('No such project');
  const material = materialOf(project, company.contextOf('account-maya-lindqvist'));
  const template = starterTemplate('project_kickoff', language);
  // Without isOfUser, passages replace all lines below their heading. The goal comes as plain text
  // and risks as list items, hence the dash only before "The probe".
  expect(fillTemplate(template, project.name, material)).toMatch(expected);
});
