/** A plugin's rejection, as it arrives in the page. */
export const failure = (code: string, data?: object) => Object.assign(new Error(code), { code, data });
