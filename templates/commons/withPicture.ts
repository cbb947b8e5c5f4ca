import { nothing, type TemplateResult } from 'lit-html';
import { until } from 'lit-html/directives/until.js';
import type { Card } from '../../app/models/Card';
import { ImageManager } from '../../app/utils/files/ImageManager';

/**
 * Draws a card's picture: a packaged one at once, another when its address is known, and nothing without one.
 * Call it once a card and draw its answer each time, or the picture is looked for anew.
 */
export function withPicture(card: Card, draw: (address: string) => TemplateResult) {
  const packaged = ImageManager.prepareImage(card);
  if (packaged) return draw(packaged);
  const picture = ImageManager.getCachedLocationAsync(card).then((address) => (address ? draw(address) : nothing));
  return until(picture, nothing);
}
