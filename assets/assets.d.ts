/** Built-in files, as the bundler hands them out. */
declare module '*.png' {
  const picture: number;
  export default picture;
}
declare module '*.db' {
  const database: number;
  export default database;
}
