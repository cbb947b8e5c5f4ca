/** It has only its event: `phone.emit('PhoneCalls', 'incomingCall')`. */
export default {};
