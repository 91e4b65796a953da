/** A record as the server sends it: what the application calls optional may be null. */
export type Sent<Value> = Value extends readonly (infer Item)[]
  ? Sent<Item>[]
  : Value extends object
    ? {
        [Name in keyof Value]: undefined extends Value[Name]
          ? Sent<Exclude<Value[Name], undefined>> | null | undefined
          : Sent<Value[Name]>;
      }
    : Value;
