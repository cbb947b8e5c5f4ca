import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';

export type Player = { place: number; name: string; avatar: string; value: string };
export type Ranking = { podiumList: Player[]; userList: Player[] };

const COUNT = 10;
const PODIUM_PLACES = 3;
const LONGEST_PODIUM_NAME = 22;
const CUT_PODIUM_NAME = 20;
const DEFAULT_AVATAR = 'default-avatar.png';

/** Empty for a metric that the string table does not know. */
export const metricLabel = (metric: string): string => STR[`leaderboardDescription.${metric}`] ?? '';

export const rankingPath = (course: string, metric: string): string =>
  `leaderboard/${course || 'en'}/${encodeURIComponent(metric)}/${COUNT}`;

/** `rows` are the server's, best first. */
export function readRanking(rows: unknown[], metric: string): Ranking {
  const players = rows.map((row, index): Player => {
    const { name, avatar, [metric]: value } = Object(row);
    return { place: index + 1, name: `${name ?? ''}`, avatar: isFileName(avatar) ? avatar : DEFAULT_AVATAR, value: asText(value) };
  });
  return {
    podiumList: players.slice(0, PODIUM_PLACES).map((player) => ({ ...player, name: podiumName(player.name) })),
    userList: players.slice(PODIUM_PLACES),
  };
}

const asText = (value: unknown) => (typeof value === 'number' ? Localization.writeNumber(value) : `${value ?? ''}`);

const isFileName = (avatar: unknown) => typeof avatar === 'string' && /^\w[\w.-]*$/.test(avatar);

function podiumName(name: string): string {
  const characters = [...name];
  return characters.length > LONGEST_PODIUM_NAME ? `${characters.slice(0, CUT_PODIUM_NAME).join('')} ...` : name;
}
