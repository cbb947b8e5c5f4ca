/** Those of the light theme, for what cannot read a style sheet: mails and certificates. */
export const colours = { page: '#f6eeeb', surface: '#ffffff', text: '#28263a', quiet: '#625f73', accent: '#2f41c4', gold: '#c87f31' };
