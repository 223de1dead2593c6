import { postFile } from './operation'
import { PDT_PATH } from './paths'

export const voiceApi = {
  /** Speech to text; `isLaw` 1 when names of laws are expected in it. */
  voiceDiscern: postFile<{ file: Blob; isLaw: number }, string>(
    PDT_PATH + '/app/law/lawEhavior/voiceDiscern',
  ),
}
