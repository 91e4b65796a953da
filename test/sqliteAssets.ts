/** Stands for 'expo-asset' and 'expo-file-system/legacy' where a built-in database, './asset.db', is installed. */
export const Asset = {
  fromModule: () => ({ downloadAsync: async () => ({ localUri: './asset.db' }) }),
};

export async function moveAsync(move: { from: string; to: string }): Promise<void> {
  const [from, to] = [move.from, move.to].map((uri) => uri.replace('file://', '')) as [string, string];
  sqliteFiles.set(to, sqliteFiles.get(from) ?? null);
  sqliteFiles.delete(from);
}
