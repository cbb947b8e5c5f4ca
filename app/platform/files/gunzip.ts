const MAGIC = [0x1f, 0x8b];

/** A file that came packed, unpacked. Some web servers mark such files, which the browser then unpacks itself, and others do not. */
export async function gunzip(bytes: Uint8Array): Promise<Uint8Array> {
  if (!MAGIC.every((byte, index) => byte === bytes[index])) return bytes;
  const { gunzipSync } = await import('fflate');
  return gunzipSync(bytes);
}
