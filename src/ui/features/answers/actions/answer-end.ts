import { createContext, type ReactNode } from 'react';

/** Stands with the actions of the last answer. Apart from the handlers, as it goes with the next question. */
export const AnswerEndContext = createContext<ReactNode>(undefined);
