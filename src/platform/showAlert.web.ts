import { subscribeToBackAction } from './backAction';
import { DEFAULT_ALERT_BUTTONS, type ShowAlert } from './showAlert.types';

type RaisedAlert = Parameters<ShowAlert>;

const waiting: RaisedAlert[] = [];
let isOpen = false;

/** React Native's Alert does nothing in a browser. Alerts raised together show one after another. */
export const showAlert: ShowAlert = (...alert) => {
  waiting.push(alert);
  showNextAlert();
};

function showNextAlert() {
  const next = isOpen ? undefined : waiting.shift();
  if (next) openAlert(next);
}

function openAlert([title, message, buttons, options]: RaisedAlert) {
  const choices = buttons?.length ? buttons : DEFAULT_ALERT_BUTTONS;
  const wayOut = choices.find((button) => button.style === 'cancel') ?? choices.at(-1);

  // A modal <dialog> stands in the browser's top layer: above every sheet, dialog and toast.
  const dialog = document.createElement('dialog');
  dialog.className = 'system-alert';
  dialog.setAttribute('role', 'alertdialog');
  dialog.setAttribute('aria-label', title);

  const close = (andThen?: () => void) => {
    if (!isOpen) return;
    stopTakingBack();
    dialog.close();
    dialog.remove();
    isOpen = false;
    try {
      andThen?.();
    } finally {
      showNextAlert();
    }
  };
  const dismiss = () => {
    if (options?.cancelable) close(options.onDismiss);
    else if (wayOut?.style === 'cancel' || choices.length === 1) close(wayOut?.onPress);
  };

  const card = appendElement(dialog, 'div', 'system-alert-card');
  appendElement(card, 'h2', 'system-alert-title', title);
  if (message) {
    const text = appendElement(card, 'p', 'system-alert-message', message);
    text.id = 'system-alert-message';
    dialog.setAttribute('aria-describedby', text.id);
  }
  const row = appendElement(card, 'div', 'system-alert-buttons');
  row.dataset.stacked = String(choices.length > 2);
  for (const choice of choices) {
    const button = appendElement(row, 'button', 'system-alert-button', choice.text);
    button.type = 'button';
    button.dataset.style = choice.style ?? 'default';
    button.autofocus = choice === wayOut;
    button.addEventListener('click', () => close(choice.onPress));
  }

  dialog.addEventListener('click', (event) => {
    if (event.target === dialog && options?.cancelable) close(options.onDismiss);
  });
  const stopTakingBack = subscribeToBackAction(dismiss);
  // Some phones' browsers ask the dialog itself first.
  dialog.addEventListener('cancel', (event) => {
    event.preventDefault();
    dismiss();
  });

  addStyles();
  document.body.append(dialog);
  isOpen = true;
  dialog.showModal();
}

function appendElement<Tag extends keyof HTMLElementTagNameMap>(
  parent: HTMLElement,
  tag: Tag,
  className: string,
  text = '',
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag);
  element.className = className;
  element.textContent = text;
  parent.append(element);
  return element;
}

// The design tokens live in src/ui, which builds on this folder; keep these values like theirs.
const STYLES = `
  .system-alert {
    position: fixed; inset: 0; box-sizing: border-box;
    width: 100%; height: 100%; max-width: none; max-height: none; margin: 0; padding: 18px; border: 0;
    background: rgba(0, 0, 0, 0.34);
    font-family: -apple-system, BlinkMacSystemFont, 'Segoe UI', Roboto, sans-serif;
    animation: system-alert-in 0.15s ease-out;
  }
  .system-alert[open] { display: flex; align-items: center; justify-content: center; }
  .system-alert::backdrop { background: none; }
  .system-alert-card {
    box-sizing: border-box; width: 100%; max-width: 340px; max-height: 100%; overflow-y: auto;
    padding: 20px; border-radius: 18px;
    background: #ffffff; box-shadow: 0 8px 18px rgba(30, 57, 50, 0.14);
  }
  .system-alert-title { margin: 0; font-size: 17px; line-height: 24px; font-weight: 700; color: #1e3932; }
  .system-alert-message {
    margin: 8px 0 0; font-size: 14px; line-height: 21px; color: rgba(0, 0, 0, 0.58);
    white-space: pre-line; overflow-wrap: anywhere;
  }
  .system-alert-buttons { display: flex; gap: 8px; margin-top: 20px; }
  .system-alert-buttons[data-stacked='true'] { flex-direction: column; }
  .system-alert-button {
    flex: 1 1 0; min-height: 44px; padding: 0 16px; border: 1px solid #00754a; border-radius: 12px;
    background: #00754a; color: #ffffff; font: inherit; font-size: 14px; font-weight: 600; cursor: pointer;
  }
  .system-alert-button:active { transform: scale(0.98); }
  .system-alert-button:focus-visible { outline: 2px solid #00754a; outline-offset: 2px; }
  .system-alert-button[data-style='cancel'] { border-color: #eff7f4; background: #eff7f4; color: #1e3932; }
  .system-alert-button[data-style='destructive'] { border-color: #9f342e; background: #9f342e; }
  @keyframes system-alert-in { from { opacity: 0; } }
`;

function addStyles() {
  if (document.getElementById('system-alert-styles')) return;
  const style = document.createElement('style');
  style.id = 'system-alert-styles';
  style.textContent = STYLES;
  document.head.append(style);
}
