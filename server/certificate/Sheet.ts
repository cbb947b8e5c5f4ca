import { createRequire } from 'node:module';
import { buffer } from 'node:stream/consumers';
import PDFDocument from 'pdfkit';
import { colours } from '../base/colours';

/** It has Latin, Greek and Cyrillic letters. */
const fontFile = (cut: string) => createRequire(import.meta.url).resolve(`@expo-google-fonts/alegreya/${cut}/Alegreya_${cut}.ttf`);
const FONTS = { plain: '400Regular', italic: '400Regular_Italic', bold: '700Bold' };

/** Places and sizes are in points. `x` is the middle of the text, `y` its base line. */
type Line = { x?: number; y: number; size: number; width?: number; font?: keyof typeof FONTS; colour?: string };

/** One A4 page on its side. */
export class Sheet {
  readonly pdf: PDFKit.PDFDocument;

  constructor(title: string, lang: string) {
    this.pdf = new PDFDocument({
      size: 'A4',
      layout: 'landscape',
      margin: 0,
      lang,
      displayTitle: true,
      info: { Title: title, Author: 'KavaTrilo' },
    });
    for (const [name, cut] of Object.entries(FONTS)) this.pdf.registerFont(name, fontFile(cut));
  }

  get middle(): number {
    return this.pdf.page.width / 2;
  }

  /** A text that is too wide gets smaller, so nothing ever runs onto a second page. */
  write(text: string, { x = this.middle, y, size, width = 660, font = 'plain', colour = colours.text }: Line): void {
    const options: PDFKit.Mixins.TextOptions = { features: ['lnum'], lineBreak: false, baseline: 'alphabetic' };
    const fullWidth = this.pdf.font(font).fontSize(size).widthOfString(text, options);
    const scale = Math.min(1, width / fullWidth);
    this.pdf.fontSize(size * scale).fillColor(colour);
    this.pdf.text(text, x - (fullWidth * scale) / 2, y, options);
  }

  rule(x: number, y: number, width: number, colour: string): void {
    this.pdf.path(`M ${x - width / 2} ${y} h ${width}`);
    this.pdf.lineWidth(0.75).stroke(colour);
  }

  /** The app's speech bubble, whose tight corner is the lower left one. It is yet to be filled or stroked. */
  bubble(x: number, y: number, width: number, height: number, round: number): PDFKit.PDFDocument {
    const tight = round / 5;
    const [right, bottom] = [x + width, y + height];
    const turn = (radius: number, toX: number, toY: number) => `A ${radius} ${radius} 0 0 1 ${toX} ${toY}`;
    return this.pdf.path(
      `M ${x + round} ${y} H ${right - round} ${turn(round, right, y + round)} V ${bottom - round} ${turn(round, right - round, bottom)} ` +
        `H ${x + tight} ${turn(tight, x, bottom - tight)} V ${y + round} ${turn(round, x + round, y)} Z`,
    );
  }

  finish(): Promise<Buffer<ArrayBuffer>> {
    this.pdf.end();
    return buffer(this.pdf);
  }
}
