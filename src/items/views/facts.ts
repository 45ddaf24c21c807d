/** Without its third place a fact is always shown. */
export type Fact = [label: string, value: string | number | boolean | undefined, isShown?: boolean]
