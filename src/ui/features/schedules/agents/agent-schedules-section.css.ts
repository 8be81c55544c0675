/*
 * Lays out the agent's schedules section, reusing two styles of the schedule manager.
 */
import { style } from '@vanilla-extract/css';
import { failure, status } from '../manager/schedule-manager.css.ts';

export { failure, status };

export const head = style({ display: 'flex', alignItems: 'center', gap: 4, minHeight: 32 });

export const manage = style({ width: '100%' });
