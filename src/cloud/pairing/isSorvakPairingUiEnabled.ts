/** Whether the settings offer the link with the back office. */
export const isSorvakPairingUiEnabled = (): boolean => true;
