/** Who runs the service. Each company that builds the application names itself; nothing here is invented. */
export const operatorSettings = {
  name: process.env.EXPO_PUBLIC_OPERATOR_NAME?.trim() || undefined,
  registration: process.env.EXPO_PUBLIC_OPERATOR_REGISTRATION?.trim() || undefined,
  address: process.env.EXPO_PUBLIC_OPERATOR_ADDRESS?.trim() || undefined,
  email: process.env.EXPO_PUBLIC_OPERATOR_EMAIL?.trim() || undefined,
};
