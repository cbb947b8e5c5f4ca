import { permissions } from '../../platform/permissions';

/** What Android has granted, each name followed by ";". The app needs no access to shared storage, so the microphone's is all. */
export async function listAllPermissions(): Promise<string> {
  const answer = await permissions.microphone.check();
  if (answer === 'unavailable') return 'N/A';
  return answer === 'granted' ? 'RECORD_AUDIO;' : '';
}
