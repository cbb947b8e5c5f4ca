/** Whether the server has the page to give. A reload without it would leave the learner with the browser's error page. */
export const canReload = (): Promise<boolean> =>
  fetch(location.pathname, { method: 'HEAD', cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  );
