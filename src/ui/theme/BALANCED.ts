/** Shares words evenly between lines: none holds a lone letter. Apart, because react-native's types don't know it. */
export const BALANCED: object = { textWrap: 'balance' };
