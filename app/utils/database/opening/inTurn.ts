import { oneAtATime } from '../../../platform/oneAtATime';

/** One at a time: opening a database and loading a course into it must not cross. */
export const inTurn = oneAtATime();
