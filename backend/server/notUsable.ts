/** The server can't start, because the machine lacks something. Whoever started it reads the message. */
export class NotUsable extends Error {}
