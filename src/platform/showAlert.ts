import { Alert } from 'react-native';
import { DEFAULT_ALERT_BUTTONS, type ShowAlert } from './showAlert.types';

export const showAlert: ShowAlert = (title, message, buttons, options) =>
  Alert.alert(title, message, buttons?.length ? buttons : DEFAULT_ALERT_BUTTONS, options);
