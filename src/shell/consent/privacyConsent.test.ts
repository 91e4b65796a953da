import { savePrivacyConsentRecordValue } from '@/storage/secureRecords';
import { acceptPrivacyConsent, readPrivacyConsent } from './privacyConsent';

test('an agreement holds until the terms change', async () => {
  const consent = await acceptPrivacyConsent(new Date('2027-01-01T08:00:00Z'));
  expect(await readPrivacyConsent()).toEqual(consent);

  const damages: Record<string, unknown>[] = [
    { schemaVersion: '1' },
    { privacyPolicyVersion: consent.privacyPolicyVersion.toLowerCase() },
    { userAgreementVersion: undefined },
    { acceptedAt: 1_798_790_400_000 },
    { acceptedAt: '昨天' },
  ];
  for (const damage of damages) {
    await savePrivacyConsentRecordValue(JSON.stringify({ ...consent, ...damage }));
    expect([damage, await readPrivacyConsent()]).toEqual([damage, null]);
  }
});

test.each(['', 'null', '[]', '{"schemaVersion":'])('the stored text %j is no agreement', async (text) => {
  await savePrivacyConsentRecordValue(text);
  expect(await readPrivacyConsent()).toBeNull();
});
