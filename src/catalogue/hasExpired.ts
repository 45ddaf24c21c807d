import dayjs from 'dayjs'

/** The last day counts. */
export const hasExpired = ({ expiry }: { expiry?: Date | string } = {}): boolean =>
  Boolean(expiry) && dayjs(expiry).isBefore(dayjs(), 'day')
