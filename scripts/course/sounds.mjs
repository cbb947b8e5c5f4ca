// Speaks the cards that have no sound yet: node scripts/course/sounds.mjs
// Speaks some of them anew, after a change of their text: node scripts/course/sounds.mjs 10001 10002
// Needs espeak-ng, sox and lame. A recording under the same name is as good, or better.
import { execFile } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { promisify } from 'node:util';
import { COURSE, readSources, soundName } from './sources.mjs';

/** Voice, pitch from 0 to 99, and the decibels that bring it to the loudness of the others. */
const VOICES = {
  teacher: ['es', 50, 4],
  latin: ['es-419', 50, 4],
  man: ['es+m3', 35, 4.3],
  woman: ['es+f2', 55, 1.4],
};

/** Words a minute: single words are said slowly. */
const pace = (text) => (text.split(' ').length < 3 ? 115 : 140);

const LATIN_AMERICA = '201700';

/** @param {import('./sources.mjs').Row} card */
function voiceOf({ genre, category }) {
  if (category === LATIN_AMERICA) return VOICES.latin;
  return VOICES[genre.split(' ')[0]] ?? VOICES.teacher;
}

/** "bueno(a)" is said as "bueno, buena"; within a sentence the first form is enough. */
const spokenText = (text) =>
  text
    .replaceAll(/ ?<br \/>/g, ', ')
    .replace(/^([^ ]+?)(o?)\(a\)$/, '$1$2, $1a')
    .replaceAll('(a)', '');

const SPEAK = `espeak-ng -v "$1" -p "$2" -s "$3" --stdout -- "$4" |
  sox -V1 -t wav --ignore-length - -t raw - \\
    highpass 70 silence 1 0.01 0.3% reverse silence 1 0.01 0.3% fade 0.01 reverse fade 0.005 gain -l "$5" pad 0.03 0.1 |
  lame --quiet -r -s 22.05 --bitwidth 16 -m m -b 32 - "$6"`;

const course = readSources();
const wanted = process.argv.slice(2);
const cards = course.cards.filter(({ id }) => (wanted.length ? wanted.includes(id) : !course.sounds.has(soundName(course, id))));

async function speakCards() {
  for (let card = cards.pop(); card; card = cards.pop()) {
    const text = spokenText(card[course.original]);
    const [voice, pitch, gain] = voiceOf(card);
    const file = `${COURSE}sounds/${soundName(course, card.id)}`;
    await promisify(execFile)('bash', ['-o', 'pipefail', '-c', SPEAK, 'bash', voice, pitch, pace(text), text, gain, file].map(String));
  }
}

console.log(`Cards to speak: ${cards.length}`);
await Promise.all(Array.from({ length: availableParallelism() }, speakCards));
