import { clock } from '../../app/platform/clock';
import { colours } from '../base/colours';
import type { Certificate } from './Certificate';
import { certificateTexts } from './certificateTexts';
import { Sheet } from './Sheet';

const { accent, quiet, surface, gold } = colours;

/** The paper stays white, and the frame keeps clear of the edge that printers cannot reach. */
export function drawCertificate(certificate: Certificate): Promise<Buffer<ArrayBuffer>> {
  const sheet = new Sheet(certificateTexts[certificate.language].title, certificate.language);
  drawFrame(sheet);
  writeAward(sheet, certificate);
  writeFigures(sheet, certificate);
  writeDates(sheet, certificate);
  drawSeal(sheet, 482);
  return sheet.finish();
}

function drawFrame(sheet: Sheet): void {
  const { width, height } = sheet.pdf.page;
  const frame = (inset: number, round: number) => sheet.bubble(inset, inset, width - 2 * inset, height - 2 * inset, round);
  frame(28, 44).lineWidth(3).stroke(accent);
  frame(36, 36).lineWidth(0.75).stroke(gold);
}

function writeAward(sheet: Sheet, { name, course, language }: Certificate): void {
  const texts = certificateTexts[language];
  sheet.write('KavaTrilo', { y: 84, size: 17, font: 'bold', colour: accent });
  sheet.write(texts.title, { y: 134, size: 40 });
  sheet.write(texts.awarded, { y: 170, size: 16, font: 'italic', colour: quiet });
  sheet.write(name, { y: 228, size: 50, font: 'bold', colour: accent });
  sheet.rule(sheet.middle, 248, 420, gold);
  sheet.write(texts.reason, { y: 277, size: 16, font: 'italic', colour: quiet });
  sheet.write(course, { y: 311, size: 28, font: 'bold' });
}

function duration(seconds: number): string {
  const minutes = Math.round(seconds / 60);
  return [minutes >= 60 && `${Math.floor(minutes / 60)} h`, (minutes < 60 || minutes % 60) && `${minutes % 60} min`]
    .filter(Boolean)
    .join(' ');
}

function writeFigures(sheet: Sheet, { language, known, memorized, reviewSeconds, appSeconds, visits }: Certificate): void {
  const texts = certificateTexts[language];
  // The font lacks the narrow blank between French thousands.
  const count = (number: number) => number.toLocaleString(texts.locale).replace(/\s/g, ' ');
  const figures = [
    [count(known), texts.known(known)],
    [count(memorized), texts.memorized],
    [duration(reviewSeconds), texts.reviewTime],
    [duration(appSeconds), texts.appTime],
    [count(visits), texts.visits(visits)],
  ] as const;
  for (const [place, [figure, caption]] of figures.entries()) {
    const column = { x: sheet.middle + (place - 2) * 136, width: 124 };
    sheet.write(figure, { ...column, y: 374, size: 23, font: 'bold', colour: accent });
    sheet.write(caption, { ...column, y: 392, size: 12, colour: quiet });
  }
}

function writeDates(sheet: Sheet, { language, sinceMs }: Certificate): void {
  const texts = certificateTexts[language];
  const writeDate = (x: number, caption: string, timeMs: number) => {
    sheet.write(caption, { x, y: 470, size: 12, font: 'italic', colour: quiet });
    sheet.write(new Date(timeMs).toLocaleDateString(texts.locale, { dateStyle: 'long' }), { x, y: 492, size: 16 });
    sheet.rule(x, 503, 170, gold);
  };
  writeDate(sheet.middle - 220, texts.since, sinceMs);
  writeDate(sheet.middle + 220, texts.issued, clock.now());
}

/** A rosette around the glad face of the one who talks to the learner. */
function drawSeal(sheet: Sheet, y: number): void {
  const { pdf } = sheet;
  pdf.save().translate(sheet.middle, y);
  for (let petal = 0; petal < 24; petal++) pdf.circle(42 * Math.cos((petal * Math.PI) / 12), 42 * Math.sin((petal * Math.PI) / 12), 6.5);
  pdf.circle(0, 0, 43).fill(gold);
  pdf.circle(0, 0, 39).lineWidth(0.75).stroke(surface);
  pdf.circle(0, 0, 35.5).fill(surface);
  sheet.bubble(-21, -19, 42, 38, 17).fill(accent);
  for (const eye of [-11, 3]) pdf.path(`M ${eye} 1 q 4 -9 8 0`);
  pdf.lineWidth(2.4).lineCap('round').stroke(surface).restore();
}
