/** Something that the server needs of its machine isn't there; whoever started it reads why. */
export class NotUsable extends Error {}
