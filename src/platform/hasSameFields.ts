/** Whether the second record has every field of the first, with the same value. */
export function hasSameFields<Fields extends object>(fields: Fields, record: Fields): boolean {
  return (Object.keys(fields) as (keyof Fields)[]).every((key) => Object.is(fields[key], record[key]));
}
