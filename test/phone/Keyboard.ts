/**
 * Plays the on-screen keyboard by watching the focus: entering an editable field emits
 * `keyboardDidShow`, and leaving it emits `keyboardDidHide`. A move from one such field to another
 * emits neither.
 */
const HEIGHT_PX = 300;

const takesText = (target: EventTarget | null) => target instanceof Element && target.matches('input:read-write, textarea:read-write');

document.addEventListener('focusin', ({ target, relatedTarget }) => {
  if (takesText(target) && !takesText(relatedTarget)) window.phone.emit('Keyboard', 'keyboardDidShow', { keyboardHeight: HEIGHT_PX });
});

document.addEventListener('focusout', ({ target, relatedTarget }) => {
  if (takesText(target) && !takesText(relatedTarget)) window.phone.emit('Keyboard', 'keyboardDidHide');
});

/** It has only events. */
export default {};
