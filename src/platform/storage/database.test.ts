/*
 * Checks the shared connection against a real SQL engine: transactions are undone or kept as a
 * whole, statements from outside wait their turn, and openings are shared until a close or a
 * failure. Several tests start work without awaiting it, because the order in which calls enter
 * the queue is what they examine.
 */
import { openPlatformDatabaseAsync } from './database';

async function openNotes() {
  const database = await openPlatformDatabaseAsync('notes.db');
  // The connection to this file stays open between tests, so the table is made anew. `unique`
  // gives them an easy way to make an insert fail.
  await database.execAsync('drop table if exists notes; create table notes (text unique not null)');
  const readNotes = async () =>
    (await database.getAllAsync<{ text: string }>('select text from notes order by text')).map(
      (row) => row.text,
    );
  return { database, readNotes, addNote: 'insert into notes values (?)' };
}

describe('a transaction', () => {
  test('that fails half-way is undone, and what others write meanwhile stays', async () => {
    const { database, readNotes, addNote } = await openNotes();

    const save = database.withTransactionAsync(async (transaction) => {
      await transaction.runAsync(addNote, ['half']);
      await transaction.runAsync(addNote, ['half']);
    });
    // Called while the transaction is under way, this waits behind it. Run inside it, the row
    // would vanish with the rollback.
    const other = database.runAsync(addNote, ['other']);

    await expect(save).rejects.toThrow();
    await other;
    expect(await readNotes()).toEqual(['other']);
  });

  test('shows nobody what it has not finished', async () => {
    const { database, readNotes, addNote } = await openNotes();

    const save = database.withTransactionAsync(async (transaction) => {
      await transaction.runAsync(addNote, ['one']);
      await transaction.runAsync(addNote, ['two']);
      return 'saved';
    });

    // `save` is deliberately not awaited yet: the read queues behind the transaction and finds
    // both rows, never just the first.
    expect(await readNotes()).toEqual(['one', 'two']);
    expect(await save).toBe('saved');
  });

  test('leaves a usable database behind when the disk is full', async () => {
    const { database, readNotes, addNote } = await openNotes();
    await database.runAsync(addNote, ['before']);
    const { page_count } = (await database.getFirstAsync<{ page_count: number }>('pragma page_count'))!;
    // Two spare pages hold the short note, but not the 100,000 characters.
    await database.execAsync(`pragma max_page_count = ${page_count + 2}`);

    const save = database.withTransactionAsync(async (transaction) => {
      await transaction.runAsync(addNote, ['fits']);
      await transaction.runAsync(addNote, ['x'.repeat(100_000)]);
    });

    await expect(save).rejects.toThrow('full');
    // The limit belongs to the connection, which stays open, so it is lifted again.
    await database.execAsync('pragma max_page_count = 1000000');
    // Had the failed transaction been left open, this one could not begin.
    await database.withTransactionAsync((transaction) => transaction.runAsync(addNote, ['after']));
    expect(await readNotes()).toEqual(['after', 'before']);
  });

  test('takes in what its task started without waiting, and refuses what comes too late', async () => {
    const { database, readNotes, addNote } = await openNotes();
    let writeLate = () => Promise.resolve<unknown>(undefined);

    const save = database.withTransactionAsync(async (transaction) => {
      writeLate = () => transaction.runAsync(addNote, ['late']);
      // Already queued when the task throws, so it runs before the rollback and is undone by it.
      void transaction.runAsync(addNote, ['unawaited']);
      throw new Error('changed my mind');
    });

    await expect(save).rejects.toThrow('changed my mind');
    await expect(writeLate()).rejects.toThrow('ended');
    expect(await readNotes()).toEqual([]);
  });
});

test('everyone who opens a file shares one connection, until it is closed', async () => {
  const [first, second] = await Promise.all([
    openPlatformDatabaseAsync('shared.db'),
    openPlatformDatabaseAsync('shared.db'),
  ]);
  expect(second).toBe(first);

  await first.closeAsync();
  // A second close gets the promise of the first and doesn't reach the connection again.
  await first.closeAsync();

  const reopened = await openPlatformDatabaseAsync('shared.db');
  expect(await reopened.getFirstAsync('select 1 as one')).toEqual({ one: 1 });
});

test('a failed opening reaches everyone who waits for it, and the next call tries again', async () => {
  sqliteFiles.set('./retried.db', null);
  // Both calls get the same promise; its failure removes it, so a later call opens anew.
  const openings = [openPlatformDatabaseAsync('retried.db'), openPlatformDatabaseAsync('retried.db')];

  await expect(openings[0]).rejects.toThrow('unable to open');
  await expect(openings[1]).rejects.toThrow('unable to open');

  sqliteFiles.delete('./retried.db');
  await expect(openPlatformDatabaseAsync('retried.db')).resolves.toBeDefined();
});
