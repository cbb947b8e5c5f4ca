import { checkSettings } from './host/checkSettings';
import { startServing } from './host/startServing';
import { logCommand } from './log/logCommand';
import { serverStore } from './store/serverStore';

// A line of the log fails when the disk is full or its reader has gone. Without a listener the second one that does ends the process.
for (const output of [process.stdout, process.stderr]) output.on('error', () => {});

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
