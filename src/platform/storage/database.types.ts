export type SqlValue = string | number | null;

type RunResult = { changes: number; lastInsertRowId: number };

/** Parameters are bound to the "?" placeholders in order. */
export type DatabaseStatements = {
  /** Runs one or more statements without parameters. */
  execAsync: (sql: string) => Promise<void>;
  getAllAsync: <Row>(sql: string, params?: SqlValue[]) => Promise<Row[]>;
  getFirstAsync: <Row>(sql: string, params?: SqlValue[]) => Promise<Row | null>;
  runAsync: (sql: string, params?: SqlValue[]) => Promise<RunResult>;
};

export type PlatformDatabase = DatabaseStatements & {
  /**
   * Runs the task in a write transaction: all that it writes stays, or, when it fails, nothing does.
   *
   * The transaction holds the database, and every other statement waits until it has ended. So the task
   * must use the statements it is handed: waiting for one of the database's own would never end.
   */
  withTransactionAsync: <Result>(
    task: (transaction: DatabaseStatements) => Promise<Result>,
  ) => Promise<Result>;
  closeAsync: () => Promise<void>;
};
