import { createWishKeys } from './idempotencyKeys';

test.each([
  { wishes: ['add!', 'add'], keys: [1, 1], because: 'its answer was lost' },
  { wishes: ['add', 'add'], keys: [1, 2], because: 'a success ends the wish' },
  {
    wishes: ['add!', 'remove', 'add'],
    keys: [1, 2, 3],
    because: 'the server would repeat the answer to the first',
  },
  { wishes: ['add!', 'remove!', 'add'], keys: [1, 2, 3], because: 'nobody knows what the server has done' },
  { wishes: ['add!', 'forget', 'add'], keys: [1, 2], because: 'the learner began anew' },
])('$wishes carry the keys $keys, because $because', async ({ wishes, keys }) => {
  const sent: number[] = [];
  let count = 0;
  const wishKeys = createWishKeys(() => String((count += 1)));
  for (const wish of wishes) {
    if (wish === 'forget') wishKeys.forget();
    else
      await wishKeys
        .send('paper', wish.replace('!', ''), async (key) => {
          sent.push(Number(key));
          if (wish.endsWith('!')) throw new Error('The answer was lost');
        })
        .catch(() => {});
  }
  expect(sent).toEqual(keys);
});
