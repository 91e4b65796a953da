/*
 * Runs database calls on sql.js, with a global map playing the disk. A connection must finish
 * initAsync before it prepares or executes anything, and a statement gets its raw handle from
 * prepareAsync before it can run.
 */
import initSqlJs, { type Database, type SqlValue, type Statement } from 'sql.js';

declare global {
  /** The files on the disk, which outlive connections and `jest.resetModules`. `null`: can't be opened. */
  var sqliteFiles: Map<string, Database | null>;
}
/**
 * A module reset evaluates this line again, and ??= then picks up the map that is already there.
 */
const files = (globalThis.sqliteFiles ??= new Map());

// Stands where expo-sqlite expects its native module, so that tests run on a real SQLite engine.
class NativeDatabase {
  raw!: Database;
  constructor(
    readonly databasePath: string,
    readonly options?: unknown,
    private readonly data?: Uint8Array,
  ) {}
  initAsync = async () => {
    const { Database } = await initSqlJs();
    if (this.databasePath === ':memory:') return void (this.raw = new Database(this.data));
    const file = files.get(this.databasePath);
    // Null fails here, whereas undefined is a path not opened before and gets a new, empty
    // database below.
    if (file === null) throw new Error('unable to open database file');
    this.raw = file ?? new Database();
    files.set(this.databasePath, this.raw);
  };
  execAsync = async (sql: string) => void this.raw.exec(sql);
  prepareAsync = async (statement: NativeStatement, sql: string) =>
    void (statement.raw = this.raw.prepare(sql));
  closeAsync = async () => {
    // Connections to one path share a single Database, so closing it would take the stored data
    // from the next one to open.
    if (this.databasePath === ':memory:') this.raw.close();
  };
}

class NativeStatement {
  raw!: Statement;
  async runAsync(
    db: NativeDatabase,
    plain: Record<string, SqlValue>,
    blobs: Record<string, SqlValue>,
    isArray: boolean,
  ) {
    // Plain {0: 'a', 2: 'b'} and blobs {1: bytes} merge into 'a', bytes, 'b', the order the
    // placeholders need.
    const params = { ...plain, ...blobs }; // integer keys come out in order
    this.raw.reset();
    this.raw.bind(isArray ? Object.values(params) : params);
    // This first step carries out the statement and takes its first row; stepAsync and getAllAsync
    // go on from the second.
    const firstRowValues = this.raw.step() ? this.raw.get() : [];
    const lastInsertRowId = db.raw.exec('select last_insert_rowid()')[0]?.values[0]?.[0];
    return { firstRowValues, lastInsertRowId, changes: db.raw.getRowsModified() };
  }
  stepAsync = async () => (this.raw.step() ? this.raw.get() : null);
  async getAllAsync() {
    const rows: SqlValue[][] = [];
    while (this.raw.step()) rows.push(this.raw.get());
    return rows;
  }
  getColumnNamesAsync = async () => this.raw.getColumnNames();
  resetAsync = async () => void this.raw.reset();
  finalizeAsync = async () => void this.raw.free();
}

export default {
  defaultDatabaseDirectory: '.',
  ensureDatabasePathExistsAsync: async () => {},
  // An unknown asset is stored as null, so opening the imported path fails.
  importAssetDatabaseAsync: async (databasePath: string, assetPath: string) =>
    void files.set(databasePath, files.get(assetPath) ?? null),
  NativeDatabase,
  NativeStatement,
};
