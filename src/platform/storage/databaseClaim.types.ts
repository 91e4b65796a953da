export type DatabaseClaim = {
  /** Completes once this copy of the application may open databases. */
  claimDatabases: () => Promise<void>;
  /** True while another browser tab keeps the databases and this one waits for it to close. */
  areDatabasesHeldElsewhere: () => boolean;
  /** Calls the listener whenever `areDatabasesHeldElsewhere` changes. Gives the way to unsubscribe. */
  subscribeDatabasesHeldElsewhere: (listener: () => void) => () => void;
};
