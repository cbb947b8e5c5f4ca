import { checkSettings } from './host/checkSettings';
import { startServing } from './host/startServing';
import { logCommand } from './log/logCommand';
import { serverStore } from './store/serverStore';

async function main([command, ...words]: string[]): Promise<void> {
  checkSettings();
  if (command !== 'log') return startServing();
  console.log(await logCommand(words));
  await serverStore.close();
}

main(process.argv.slice(2)).catch((error: Error) => {
  console.error(error.message);
  process.exitCode = 1;
  return serverStore.close();
});
