import { answerShapes } from '../backend/server/answerShapes'

process.stdout.write(JSON.stringify(answerShapes))
