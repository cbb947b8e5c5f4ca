import { request } from 'node:http';

/** On a connection of its own, as a device has, and with the leanest client: its time counts too. Resolves with the status. */
export const postSync = (address: string, authorization: string, body: string): Promise<number | undefined> =>
  new Promise((resolve, reject) => {
    const options = { method: 'POST', agent: false, headers: { authorization, 'accept-encoding': 'gzip' } };
    request(`${address}content/appsync`, options, (answer) =>
      answer
        .on('end', () => resolve(answer.statusCode))
        .on('error', reject)
        .resume(),
    )
      .on('error', reject)
      .end(body);
  });
