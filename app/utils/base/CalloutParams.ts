import type { TemplateResult } from 'lit-html';

export type CalloutParams = {
  /** What it is about. */
  target: HTMLElement;
  title: string;
  content?: TemplateResult;
};
