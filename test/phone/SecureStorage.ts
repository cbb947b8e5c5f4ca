/** The phone's side of the plugin outlives a reload of the page, and so does this. */
const kept = sessionStorage;

type Options = { prefixedKey: string; data?: string };

export default {
  internalGetItem: async ({ prefixedKey }: Options) => ({ data: kept.getItem(`phone.secret.${prefixedKey}`) }),
  internalSetItem: async ({ prefixedKey, data = '' }: Options) => kept.setItem(`phone.secret.${prefixedKey}`, data),
  internalRemoveItem: async ({ prefixedKey }: Options) => {
    const success = kept.getItem(`phone.secret.${prefixedKey}`) !== null;
    kept.removeItem(`phone.secret.${prefixedKey}`);
    return { success };
  },
};
