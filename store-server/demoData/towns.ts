/** The town of the shop itself. */
export const inTown = (number: number) => ({
  city_name: 'Bengaluru',
  state_name: 'Karnataka',
  pin_code: 560001 + (number % 90)
})

/** A town in the next state: what is sold there or bought there carries interstate tax. */
export const ACROSS_THE_BORDER = { city_name: 'Hosur', state_name: 'Tamil Nadu', pin_code: 635109 }
