// Speaks the cards that have no sound yet: node scripts/course/sounds.mjs
// Speaks some of them anew, after a change of their text: node scripts/course/sounds.mjs 10001 10002
// Both work on the first course, or on the one that the variable COURSE names.
// Needs espeak-ng, sox and lame. A recording under the same name is as good, or better.
import { execFile } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { promisify } from 'node:util';
import { COURSE, chosenCourse, readCourses, soundName } from './sources.mjs';

const course = chosenCourse(readCourses());
const folder = `${COURSE}${course.folder}sounds/`;

/** Voice, and pitch from 0 to 99. */
const VOICES = {
  teacher: [course.original, 50],
  latin: ['es-419', 50],
  man: [`${course.original}+m3`, 35],
  woman: [`${course.original}+f2`, 55],
};

/** Words a minute: single words are said slowly. @param {string} text */
const pace = (text) => (text.split(' ').length < 3 ? 115 : 140);

const LATIN_AMERICA = '201700';

/** @param {import('./sources.mjs').Row} card */
function voiceOf({ genre, category }) {
  if (category === LATIN_AMERICA) return VOICES.latin;
  const [speaker] = genre.split(' ');
  return Object.entries(VOICES).find(([name]) => name === speaker)?.[1] ?? VOICES.teacher;
}

/** "bueno(a)" is said as "bueno, buena" and "bon(ne)" as "bon, bonne"; within a sentence the first form is enough. @param {string} text */
const spokenText = (text) =>
  text
    .replaceAll(/ ?<span class='indication'>.*?<\/span>/g, '')
    .replaceAll(/ ?<br \/>/g, ', ')
    .replace(/^([^ ]+?)(o?)\(a\)$/, '$1$2, $1a')
    .replace(/^([^ ]+[^éu])\((\w?e)\)$/, '$1, $1$2')
    .replaceAll(/\((a|\w?e)\)/g, '');

/** Prints the trimmed speech as samples of 16 bits. */
const SPEAK = `espeak-ng -v "$1" -p "$2" -s "$3" --stdout -- "$4" |
  sox -V1 -t wav --ignore-length - -t raw - highpass 70 silence 1 0.01 0.3% reverse silence 1 0.01 0.3% fade 0.01 reverse fade 0.005`;
const ENCODE = `sox -V1 -t raw -r 22050 -e signed -b 16 -c 1 - -t raw - gain -l "$1" pad 0.03 0.1 |
  lame --quiet -r -s 22.05 --bitwidth 16 -m m -b 32 - "$2"`;

/** Below full scale. */
const LOUDNESS_DB = -17.3;
const PAUSE_DB = -40;
/** 20 ms */
const FRAME_SAMPLES = 441;

/** Of the speech itself: pauses do not count, or a list of words would come out louder than a sentence. @param {Buffer} samples */
function loudnessDb(samples) {
  /** @param {number[]} values */
  const meanOf = (values) => values.reduce((sum, value) => sum + value, 0) / values.length;
  /** @param {number} power */
  const inDb = (power) => 10 * Math.log10(power);
  const powers = Array.from({ length: samples.length / 2 }, (_, at) => (samples.readInt16LE(2 * at) / 32768) ** 2);
  const frames = [];
  for (let at = 0; at < powers.length; at += FRAME_SAMPLES) frames.push(meanOf(powers.slice(at, at + FRAME_SAMPLES)));
  return inDb(meanOf(frames.filter((power) => inDb(power) > PAUSE_DB)));
}

/** Answers what the command prints. @param {string} command @param {unknown[]} values @param {Buffer} [input] */
async function run(command, values, input) {
  const options = { encoding: /** @type {const} */ ('buffer'), maxBuffer: Number.POSITIVE_INFINITY };
  const running = promisify(execFile)('bash', ['-o', 'pipefail', '-c', command, 'bash', ...values.map(String)], options);
  running.child.stdin?.end(input);
  return (await running).stdout;
}

const wanted = process.argv.slice(2);
const cards = course.cards.filter(({ id }) => (wanted.length ? wanted.includes(id) : !course.sounds.has(soundName(course, id))));

async function speakCards() {
  for (let card = cards.pop(); card; card = cards.pop()) {
    const text = spokenText(card[course.original] ?? '');
    const samples = await run(SPEAK, [...voiceOf(card), pace(text), text]);
    await run(ENCODE, [LOUDNESS_DB - loudnessDb(samples), folder + soundName(course, card.id)], samples);
  }
}

mkdirSync(folder, { recursive: true });
console.log(`Cards to speak: ${cards.length}`);
await Promise.all(Array.from({ length: availableParallelism() }, speakCards));
