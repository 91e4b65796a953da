import { randomUUID } from 'expo-crypto';

export function createRandomId(): string {
  return randomUUID();
}
