import { navigate } from '../../routers/navigate';

/** Details and forms of cards take each other's place in the history: the way back leads to where the learner came from. */
export const replaceScreen = (address: string): void => navigate(address, { direction: 'forward', reload: true }, { replace: true });
