import type { DatabaseClaim } from './databaseClaim.types';

// A phone runs one copy of the application, so nobody else can hold its databases.
export const claimDatabases: DatabaseClaim['claimDatabases'] = () => Promise.resolve();
export const areDatabasesHeldElsewhere: DatabaseClaim['areDatabasesHeldElsewhere'] = () => false;
export const subscribeDatabasesHeldElsewhere: DatabaseClaim['subscribeDatabasesHeldElsewhere'] =
  () => () => {};
