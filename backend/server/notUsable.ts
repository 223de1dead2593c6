/** The server can't start with these settings. Whoever started it reads in the message what to change. */
export class NotUsable extends Error {}
