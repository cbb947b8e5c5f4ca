// Makes the sounds of the interface: node scripts/course/uisounds.mjs
// Needs sox and lame.
import { execFileSync } from 'node:child_process';
import { rmSync } from 'node:fs';
import { COURSE } from './sources.mjs';

const NOTES = [523.25, 659.25, 783.99, 1046.5];

/** What sox makes of nothing. */
const SOUNDS = {
  // A sheet of paper: a short rustle that rises and dies away.
  pageflipping: 'synth 0.24 pinknoise bandpass 2600 1800 highpass 700 fade q 0.05 0.24 0.17 gain -n -14',
  cardturning: 'synth 0.32 pinknoise bandpass 900 700 fade q 0.12 0.32 0.18 gain -n -16',
  // A chord, note by note, each with its octave above it.
  bonusunlocked: [
    `synth 1.3 ${NOTES.flatMap((note) => [`sine ${note}`, `sine ${2 * note}`]).join(' ')} fade l 0.004 1.3 1.28`,
    `delay ${NOTES.flatMap((_, at) => [at * 0.11, at * 0.11]).join(' ')}`,
    `remix ${NOTES.map((_, at) => `${2 * at + 1}v0.2,${2 * at + 2}v0.05`).join(',')} reverb 25 gain -n -9`,
  ].join(' '),
  // Keeps a locked iPhone awake through the longest pause of the hands-free mode.
  silent: 'trim 0 30',
};

const folder = `${COURSE}uisounds/`;
for (const [name, effects] of Object.entries(SOUNDS)) {
  const wav = `${folder}${name}.wav`;
  execFileSync('sox', ['-R', '-D', '-n', '-r', '32000', '-c', '1', '-b', '16', wav, ...effects.split(' ')]);
  execFileSync('lame', ['--quiet', '-m', 'm', '-b', '48', wav, `${folder}${name}.mp3`]);
  // One phone stumbles over the MP3 of this sound.
  if (name !== 'pageflipping') rmSync(wav);
}
