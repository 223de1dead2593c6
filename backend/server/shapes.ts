import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join, relative } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import type { Type, TypeReference } from 'typescript'
import type { AnyOperation, OperationInfo } from '@/api/operation'

/**
 * The type of a value. The type of a record is given by its number in `Shapes.records`, because records can contain
 * records of their own type.
 */
export type Shape =
  'text' | 'number' | 'flag' | 'text or number' | 'any' | { list: Shape } | { record: number }

interface RecordShape {
  fields: Record<string, Shape>
  requiredFields: string[]
  /** The type of all further fields, in a record whose type allows any field name. */
  otherFields?: Shape
}

interface Contract {
  paramsShape: Shape
  answerShape: Shape
  /** Whether `null` or `undefined` is an answer too. */
  mayAnswerNothing: boolean
}

interface Shapes {
  /**
   * By the place of the operation's declaration: its file and its name, such as "src/api/file.ts.filesApi.upload".
   */
  operations: Record<string, Contract>
  records: RecordShape[]
}

const root = fileURLToPath(new URL('../..', import.meta.url))

const sourceFilesIn = (room: 'api' | 'rules') =>
  readdirSync(join(root, 'src', room), { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.test)\.ts$/.test(file))
    .sort()
    .map((file) => join(root, 'src', room, file))

const apiFiles = sourceFilesIn('api')

/**
 * The types in `src/api` say what each operation takes and answers; nobody writes it down a second time. Reading the
 * types takes seconds, so the result is cached until one of their files changes.
 */
function readShapes(): Shapes {
  const hash = createHash('sha1')
  const sources = [fileURLToPath(import.meta.url), ...apiFiles, ...sourceFilesIn('rules')]
  for (const file of sources) hash.update(file).update(readFileSync(file))
  const sourcesHash = hash.digest('hex')
  const cacheFile = join(root, '.cache/shapes.json')
  if (existsSync(cacheFile)) {
    const cached = JSON.parse(readFileSync(cacheFile, 'utf8')) as Shapes & { sourcesHash: string }
    if (cached.sourcesHash === sourcesHash) return cached
  }
  const shapes = deriveShapes()
  mkdirSync(join(root, '.cache'), { recursive: true })
  // Several back ends may start at once: each writes a file of its own, and renames it when it is complete.
  const unfinishedFile = `${cacheFile}.${process.pid}`
  writeFileSync(unfinishedFile, JSON.stringify({ sourcesHash, ...shapes }))
  renameSync(unfinishedFile, cacheFile)
  return shapes
}

/** Reads the types of all operations with the TypeScript compiler. */
function deriveShapes(): Shapes {
  // `require` loads the compiler in half the time of an `import`.
  const ts = createRequire(import.meta.url)('typescript') as typeof import('typescript')
  const program = ts.createProgram(apiFiles, {
    strict: true,
    module: ts.ModuleKind.ESNext,
    moduleResolution: ts.ModuleResolutionKind.Bundler,
    lib: ['lib.es2023.d.ts'],
    types: [],
    paths: { '@/*': [join(root, 'src/*')] },
  })
  const checker = program.getTypeChecker()
  const { TypeFlags, SymbolFlags } = ts
  const shapes: Shapes = { operations: {}, records: [] }
  const recordNumbers = new Map<Type, number>()

  function shapeOf(declaredType: Type): Shape {
    // An operation that takes or answers nothing is declared with `void`, which counts as a record without fields.
    if (declaredType.flags & TypeFlags.Void) return { record: recordNumberOf(declaredType) }
    // Tested before `getNonNullableType`, which makes `{}` of `unknown`: a record without fields.
    if (declaredType.flags & TypeFlags.Unknown) return 'any'
    const type = checker.getNonNullableType(declaredType)
    const alternatives = type.isUnion() ? type.types : [type]
    const areAll = (flags: number) => alternatives.every((one) => one.flags & flags)
    if (areAll(TypeFlags.StringLike)) return 'text'
    if (areAll(TypeFlags.NumberLike)) return 'number'
    if (areAll(TypeFlags.BooleanLike)) return 'flag'
    if (areAll(TypeFlags.StringLike | TypeFlags.NumberLike)) return 'text or number'
    if (checker.isArrayType(type))
      return { list: shapeOf(checker.getTypeArguments(type as TypeReference)[0]) }
    return areAll(TypeFlags.Object | TypeFlags.Intersection) ? { record: recordNumberOf(type) } : 'any'
  }

  /** The number of a record's type in `shapes.records`. A type that isn't there yet is added. */
  function recordNumberOf(type: Type): number {
    const existing = recordNumbers.get(type)
    if (existing !== undefined) return existing
    const record: RecordShape = { fields: {}, requiredFields: [] }
    const number = shapes.records.push(record) - 1
    // Noted before the fields are read, because one of them may have this very type.
    recordNumbers.set(type, number)
    // If a record may have one of several forms (a union), it gets the fields of all of them, and none is required.
    for (const form of type.isUnion() ? type.types : [type]) {
      for (const field of checker.getPropertiesOfType(form)) {
        const shape = shapeOf(checker.getTypeOfSymbol(field))
        record.fields[field.name] = shape
        // A field that may hold anything isn't checked at all: it may even be missing.
        const isOptional = field.flags & SymbolFlags.Optional || type.isUnion() || shape === 'any'
        if (!isOptional) record.requiredFields.push(field.name)
      }
      const [indexSignature] = checker.getIndexInfosOfType(form)
      if (indexSignature) record.otherFields = shapeOf(indexSignature.type)
    }
    return number
  }

  /** Adds the contract of an operation, or those of all operations within a table. */
  function addContracts(declaredType: Type, place: string) {
    const type = checker.getNonNullableType(declaredType)
    // Only an operation has both `travel`, which says how its parameters are sent, and `types`. `types` is there for
    // the compiler alone and never has a value: its type says what the operation takes and answers.
    const typesField = type.getProperty('travel') && type.getProperty('types')
    if (typesField) {
      const queryAndAnswer = checker.getNonNullableType(checker.getTypeOfSymbol(typesField))
      const query = checker.getTypeOfSymbol(queryAndAnswer.getProperty('query')!)
      const answer = checker.getTypeOfSymbol(queryAndAnswer.getProperty('answer')!)
      const answerUnlessNothing = checker.getNonNullableType(answer)
      shapes.operations[place] = {
        paramsShape: shapeOf(query),
        answerShape: shapeOf(answer),
        // The two are the same type unless `answer` allows null or undefined, or is `void`.
        mayAnswerNothing: answerUnlessNothing !== answer,
      }
    } else if (type.flags & TypeFlags.Object && !type.getCallSignatures().length) {
      for (const entry of type.getProperties())
        addContracts(checker.getTypeOfSymbol(entry), `${place}.${entry.name}`)
    }
  }
  for (const file of apiFiles) {
    const module = checker.getSymbolAtLocation(program.getSourceFile(file)!)!
    for (const exported of checker.getExportsOfModule(module))
      if (exported.flags & SymbolFlags.Variable)
        addContracts(checker.getTypeOfSymbol(exported), `${relative(root, file)}.${exported.name}`)
  }
  return shapes
}

const { operations, records } = readShapes()

export const recordShape = (shape: { record: number }) => records[shape.record]

const isOperation = (value: unknown): value is AnyOperation =>
  typeof value === 'function' && 'travel' in value && 'path' in value

/** Every operation that `src/api` declares, however deep in its tables, with its contract. */
export const declaredOperations: ({ operation: AnyOperation } & Contract)[] = []

/**
 * Collects the operations within an exported value, each with the contract that was read from its type. The contract
 * stands in `Shapes.operations` under the same `place`.
 */
function collectOperations(value: unknown, place: string) {
  if (isOperation(value)) {
    if (!operations[place]) throw new Error(`The type of ${place} doesn't say what it takes`)
    declaredOperations.push({ operation: value, ...operations[place] })
  } else if (value && typeof value === 'object') {
    for (const [name, inner] of Object.entries(value)) collectOperations(inner, `${place}.${name}`)
  }
}
for (const file of apiFiles) {
  const module: unknown = await import(/* @vite-ignore */ pathToFileURL(file).href)
  collectOperations(module, relative(root, file))
}

const methodAndPath = ({ method, path }: OperationInfo) => `${method} ${path}`
const contracts = new Map(declaredOperations.map((one) => [methodAndPath(one.operation), one]))

export function contractOf(operation: OperationInfo): Contract {
  const contract = contracts.get(methodAndPath(operation))
  if (!contract) throw new Error(`${methodAndPath(operation)} is not declared in src/api`)
  return contract
}
