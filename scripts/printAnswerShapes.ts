import { answerShapes } from '../backend/server/answerShapes'

// `scripts/answerShapes.ts` runs this, and puts the output into the app.
process.stdout.write(JSON.stringify(answerShapes))
