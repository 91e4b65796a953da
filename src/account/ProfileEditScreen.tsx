import CalendarDays from 'lucide-react-native/icons/calendar-days';
import Check from 'lucide-react-native/icons/check';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Copy from 'lucide-react-native/icons/copy';
import { Fragment, type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIsScreenInFront } from '@/platform/router';
import { updateProfileAuth } from '@/session/authActions';
import { clearAuthError } from '@/session/authSlice';
import type { AuthUser } from '@/session/authRecords';
import { useAppDispatch, useAppSelector } from '@/session/sessionStore';
import { AppButton } from '@/ui/AppButton';
import { useAppToast } from '@/ui/layers/AppToast';
import { DatePickerDialog } from '@/ui/layers/DatePickerDialog';
import { colors, controlSizes, pressedLooks, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { IconButton } from '@/ui/IconButton';
import { FieldScrollView } from '@/ui/layers/KeyboardRoom';
import { Notice } from '@/ui/status/Notice';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { useCopiedMark } from '@/ui/useCopiedMark';
import { useGoBack } from '@/ui/useGoBack';
import { useSingleFlightGuard } from '@/ui/writes/useSingleFlight';
import { UNCORRECTED } from '@/ui/uncorrected';
import {
  birthDateToDate,
  createUserProfileDraft,
  DISPLAY_NAME_LIMIT,
  formatBirthDate,
  parseUserProfileDraft,
  PROFILE_GENDER_OPTIONS,
  type UserProfileDraft,
} from './profileDraft';
import { UnknownLearnerPage } from './UnknownLearnerPage';
import { useNoticeInSight } from './useNoticeInSight';

export function ProfileEditScreen() {
  const { accessToken, user } = useAppSelector(({ auth }) => auth);
  if (!accessToken || !user) return <UnknownLearnerPage title="个人资料" />;
  return (
    <View style={pageStyles.page}>
      <TopBar title="个人资料" />
      <ProfileForm key={user.id} user={user} />
    </View>
  );
}

function ProfileForm({ user }: { user: AuthUser }) {
  const { bottom } = useSafeAreaInsets();
  const isSaving = useAppSelector(({ auth }) => auth.loading);
  // What nobody has touched follows the profile, which another phone may change meanwhile.
  const [changes, setChanges] = useState<Partial<UserProfileDraft>>({});
  const draft = { ...createUserProfileDraft(user), ...changes };
  const [failure, setFailure] = useState({ text: '' });
  const errorText = failure.text;
  const setErrorText = (text: string) => setFailure({ text });
  // The same mistake may be made twice.
  const page = useNoticeInSight(errorText, failure);
  const save = useProfileSave(draft, changes, setErrorText);

  const change = (field: Partial<UserProfileDraft>) => setChanges({ ...changes, ...field });
  const correct = (field: Partial<UserProfileDraft>) => {
    change(field);
    setErrorText('');
  };

  const fields: Record<keyof UserProfileDraft, ReactNode> = {
    displayName: (
      <FormField label="用户名" marker="必填">
        <TextInput
          aria-label="用户名"
          autoCapitalize="none"
          {...UNCORRECTED}
          maxLength={DISPLAY_NAME_LIMIT}
          onChangeText={(displayName) => correct({ displayName })}
          placeholder="请输入用户名"
          placeholderTextColor={colors.muted}
          returnKeyType="done"
          style={[styles.control, styles.controlText]}
          value={draft.displayName}
        />
      </FormField>
    ),
    birthDate: (
      <FormField label="出生日期" marker="选填">
        <BirthDateControl
          birthDate={draft.birthDate}
          onPick={(birthDate) => correct({ birthDate })}
          onClear={() => change({ birthDate: '' })}
        />
      </FormField>
    ),
    gender: (
      <FormField label="性别" marker="选填">
        <GenderControl gender={draft.gender} onChange={(gender) => change({ gender })} />
      </FormField>
    ),
  };

  return (
    <FieldScrollView
      ref={page}
      contentContainerStyle={[pageStyles.form, { paddingBottom: bottom + spacing.major }]}
    >
      <View style={styles.introduction}>
        <Heading style={styles.title}>基础资料</Heading>
        <Text style={styles.hint}>用户名必填，出生日期和性别可不填写。</Text>
      </View>
      {errorText ? <Notice text={errorText} /> : null}
      <View style={styles.card}>
        {Object.entries(fields).map(([name, field]) => (
          <Fragment key={name}>{field}</Fragment>
        ))}
        {user.businessUserId !== '' && (
          <>
            <View style={styles.divider} />
            <FormField label="用户编号">
              <UserNumber businessUserId={user.businessUserId} />
            </FormField>
          </>
        )}
      </View>
      <AppButton fullWidth label="保存" loading={isSaving} loadingLabel="保存中" onPress={save} />
    </FieldScrollView>
  );
}

function useProfileSave(
  draft: UserProfileDraft,
  changes: Partial<UserProfileDraft>,
  setErrorText: (text: string) => void,
): () => void {
  const dispatch = useAppDispatch();
  const goBack = useGoBack();
  const isScreenInFront = useIsScreenInFront();
  const { showToast } = useAppToast();
  const guard = useSingleFlightGuard();

  return () =>
    void guard.run(async () => {
      const parsed = parseUserProfileDraft(draft);
      if ('error' in parsed) return setErrorText(parsed.error);
      setErrorText('');
      const touched = Object.entries(parsed.value).filter(([field]) => field in changes);
      try {
        await dispatch(updateProfileAuth(Object.fromEntries(touched))).unwrap();
      } catch (rejection) {
        // Told here, and not again on the sign-in card.
        dispatch(clearAuthError());
        return setErrorText(typeof rejection === 'string' ? rejection : '个人资料保存失败，请稍后重试。');
      }
      showToast('个人资料已更新。', { tone: 'success' });
      if (isScreenInFront()) goBack();
    });
}

type FormFieldProps = { label: string; marker?: '必填' | '选填'; children: ReactNode };

function FormField({ label, marker, children }: FormFieldProps) {
  return (
    <View style={styles.field}>
      <View style={styles.labelRow}>
        <Text style={styles.label}>{label}</Text>
        {marker && <Text style={[styles.marker, marker === '必填' && styles.required]}>{marker}</Text>}
      </View>
      {children}
    </View>
  );
}

type BirthDateControlProps = { birthDate: string; onPick: (birthDate: string) => void; onClear: () => void };

function BirthDateControl({ birthDate, onPick, onClear }: BirthDateControlProps) {
  const [isPicking, setIsPicking] = useState(false);
  const close = () => setIsPicking(false);
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        aria-label={`选择出生日期${birthDate && `，${birthDate}`}`}
        onPress={() => setIsPicking(true)}
        style={({ pressed }) => [styles.control, styles.fill, pressed && styles.pressed]}
      >
        <Icon glyph={CalendarDays} size={18} color={colors.greenQuiet} />
        <Text numberOfLines={1} style={[styles.controlText, !birthDate && styles.placeholder]}>
          {birthDate || '请选择出生日期'}
        </Text>
        <Icon glyph={ChevronRight} size={18} color={colors.muted} />
      </Pressable>
      {birthDate ? (
        <Pressable
          role="button"
          aria-label="清除出生日期"
          onPress={onClear}
          style={({ pressed }) => [styles.clear, pressed && styles.pressed]}
        >
          <Text style={styles.clearText}>清除</Text>
        </Pressable>
      ) : null}
      {isPicking && (
        <DatePickerDialog
          startingDay={birthDateToDate(birthDate)}
          latestDay={new Date()}
          onClose={close}
          onConfirm={(day) => {
            onPick(formatBirthDate(day));
            close();
          }}
        />
      )}
    </View>
  );
}

type Gender = UserProfileDraft['gender'];

function GenderControl({ gender, onChange }: { gender: Gender; onChange: (gender: Gender) => void }) {
  return (
    <View role="radiogroup" aria-label="性别" style={styles.row}>
      {PROFILE_GENDER_OPTIONS.map(({ label, value }) => {
        const isSelected = value === gender;
        return (
          <Pressable
            key={value}
            role="radio"
            aria-checked={isSelected}
            aria-label={label}
            onPress={() => onChange(value)}
            style={[styles.control, styles.fill, styles.option, isSelected && styles.selectedOption]}
          >
            {isSelected && <Icon glyph={Check} size={16} strokeWidth={2.5} color={colors.greenQuiet} />}
            <Text style={[styles.optionText, isSelected && styles.selectedOptionText]}>{label}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

function UserNumber({ businessUserId }: { businessUserId: string }) {
  const { isCopied, copy } = useCopiedMark(businessUserId);
  return (
    <View style={[styles.control, styles.readOnly]}>
      <Text selectable numberOfLines={1} style={styles.controlText}>
        {businessUserId}
      </Text>
      <IconButton
        glyph={isCopied ? Check : Copy}
        icon={{ size: 18, color: colors.greenQuiet }}
        label={isCopied ? '用户编号已复制' : `复制用户编号，${businessUserId}`}
        onPress={copy}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  introduction: { gap: spacing.inline, paddingTop: spacing.inline },
  title: { ...typography.pageTitle, color: colors.greenHouse, fontWeight: 'bold' },
  hint: { ...typography.label, color: colors.espressoSoft },
  card: {
    gap: spacing.section,
    padding: spacing.page,
    backgroundColor: colors.foam,
    borderRadius: radii.sheet,
    ...shadows.card,
  },
  field: { gap: spacing.group },
  labelRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  label: { ...typography.body, color: colors.greenHouse, fontWeight: '600' },
  marker: { ...typography.micro, color: colors.espressoSoft },
  required: { color: colors.danger, fontWeight: '600' },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  fill: { flex: 1 },
  control: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minWidth: 0,
    minHeight: 48,
    paddingHorizontal: 14,
    backgroundColor: colors.neutralCool,
    borderColor: colors.clayLine,
    borderRadius: radii.control,
    borderWidth: 1,
  },
  controlText: { flex: 1, color: colors.espresso, fontSize: 16 },
  placeholder: { color: colors.muted },
  pressed: pressedLooks.faded,
  clear: {
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: controlSizes.primary,
    minHeight: controlSizes.primary,
  },
  clearText: { ...typography.body, color: colors.greenQuiet, fontWeight: '600' },
  option: { justifyContent: 'center', gap: spacing.inline, paddingHorizontal: spacing.inline },
  selectedOption: { backgroundColor: colors.greenMist, borderColor: colors.greenQuiet },
  optionText: { ...typography.body, color: colors.espresso },
  selectedOptionText: { color: colors.greenQuiet, fontWeight: '600' },
  divider: { height: StyleSheet.hairlineWidth, backgroundColor: colors.clayLine },
  readOnly: { paddingRight: spacing.inline, backgroundColor: colors.foam },
});
