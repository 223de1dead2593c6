import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join, relative } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import type { Type, TypeReference } from 'typescript'
import type { AnyOperation, OperationInfo } from '@/api/operation'

/** What may stand in a place. A record is told by its number, since some hold others of their kind. */
export type Shape =
  'text' | 'number' | 'flag' | 'text or number' | 'any' | { list: Shape } | { record: number }

interface RecordShape {
  fields: Record<string, Shape>
  /** Those that can't be missing. */
  requiredFields: string[]
  /** Of the fields that have no name of their own. */
  otherFields?: Shape
}

/** What an operation takes, and what it answers. */
interface Contract {
  paramsShape: Shape
  answerShape: Shape
  /** There may be nothing to answer. */
  mayAnswerNothing: boolean
}

interface Shapes {
  /** By the place of its declaration. */
  operations: Record<string, Contract>
  records: RecordShape[]
}

const root = fileURLToPath(new URL('../..', import.meta.url))

const filesIn = (room: 'api' | 'rules') =>
  readdirSync(join(root, 'src', room), { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.test)\.ts$/.test(file))
    .sort()
    .map((file) => join(root, 'src', room, file))

const files = filesIn('api')

/**
 * The types in `src/api` say what each operation takes and answers; nobody writes it down a second time. Reading them
 * takes seconds, so what was read is kept until a file changes.
 */
function readShapes(): Shapes {
  const hash = createHash('sha1')
  const used = [fileURLToPath(import.meta.url), ...filesIn('api'), ...filesIn('rules')]
  for (const file of used) hash.update(readFileSync(file))
  const mark = hash.digest('hex')
  const kept = join(root, '.cache/shapes.json')
  if (existsSync(kept)) {
    const known = JSON.parse(readFileSync(kept, 'utf8')) as Shapes & { mark: string }
    if (known.mark === mark) return known
  }
  const shapes = deriveShapes()
  mkdirSync(join(root, '.cache'), { recursive: true })
  // Several back ends may start at once.
  writeFileSync(`${kept}.${process.pid}`, JSON.stringify({ mark, ...shapes }))
  renameSync(`${kept}.${process.pid}`, kept)
  return shapes
}

function deriveShapes(): Shapes {
  // Required, because importing it takes twice as long.
  const ts = createRequire(import.meta.url)('typescript') as typeof import('typescript')
  const program = ts.createProgram(files, {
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
  const numbers = new Map<Type, number>()

  function shapeOf(declaredOperations: Type): Shape {
    if (declaredOperations.flags & TypeFlags.Void) return { record: recordOf(declaredOperations) }
    // Without null and undefined, an unknown value would count as a record without fields.
    if (declaredOperations.flags & TypeFlags.Unknown) return 'any'
    const type = checker.getNonNullableType(declaredOperations)
    const is = (flags: number) => (type.isUnion() ? type.types : [type]).every((one) => one.flags & flags)
    if (is(TypeFlags.StringLike)) return 'text'
    if (is(TypeFlags.NumberLike)) return 'number'
    if (is(TypeFlags.BooleanLike)) return 'flag'
    if (is(TypeFlags.StringLike | TypeFlags.NumberLike)) return 'text or number'
    if (checker.isArrayType(type))
      return { list: shapeOf(checker.getTypeArguments(type as TypeReference)[0]) }
    return is(TypeFlags.Object | TypeFlags.Intersection) ? { record: recordOf(type) } : 'any'
  }

  function recordOf(type: Type): number {
    if (numbers.has(type)) return numbers.get(type)!
    const record: RecordShape = { fields: {}, requiredFields: [] }
    const number = shapes.records.push(record) - 1
    numbers.set(type, number)
    // Of several forms that a record may have, each brings its fields.
    for (const form of type.isUnion() ? type.types : [type]) {
      for (const field of checker.getPropertiesOfType(form)) {
        const shape = shapeOf(checker.getTypeOfSymbol(field))
        record.fields[field.name] = shape
        const optional = field.flags & SymbolFlags.Optional || type.isUnion() || shape === 'any'
        if (!optional) record.requiredFields.push(field.name)
      }
      const [others] = checker.getIndexInfosOfType(form)
      if (others) record.otherFields = shapeOf(others.type)
    }
    return number
  }

  function addContracts(declared: Type, place: string) {
    const type = checker.getNonNullableType(declared)
    const types = type.getProperty('travel') && type.getProperty('types')
    if (types) {
      const { query, answer } = Object.fromEntries(
        checker
          .getNonNullableType(checker.getTypeOfSymbol(types))
          .getProperties()
          .map((one) => [one.name, checker.getTypeOfSymbol(one)]),
      )
      const mayBeNone = checker.getNonNullableType(answer) !== answer
      shapes.operations[place] = {
        paramsShape: shapeOf(query),
        answerShape: shapeOf(answer),
        mayAnswerNothing: mayBeNone,
      }
    } else if (type.flags & TypeFlags.Object && !type.getCallSignatures().length)
      for (const one of type.getProperties())
        addContracts(checker.getTypeOfSymbol(one), `${place}.${one.name}`)
  }
  for (const file of files) {
    const module = checker.getSymbolAtLocation(program.getSourceFile(file)!)!
    for (const one of checker.getExportsOfModule(module))
      if (one.flags & SymbolFlags.Variable)
        addContracts(checker.getTypeOfSymbol(one), `${relative(root, file)}.${one.name}`)
  }
  return shapes
}

const { operations, records } = readShapes()

export const recordShape = (shape: { record: number }) => records[shape.record]

const isOperation = (one: unknown): one is AnyOperation =>
  typeof one === 'function' && 'travel' in one && 'path' in one

/** Every operation that `src/api` declares, however deep in its tables. */
export const declaredOperations: ({ operation: AnyOperation } & Contract)[] = []

function collectOperations(one: unknown, place: string) {
  if (isOperation(one)) {
    if (!operations[place]) throw new Error(`The type of ${place} doesn't say what it takes`)
    declaredOperations.push({ operation: one, ...operations[place] })
  } else if (one && typeof one === 'object')
    for (const [name, inner] of Object.entries(one)) collectOperations(inner, `${place}.${name}`)
}
for (const file of files)
  collectOperations(await import(/* @vite-ignore */ pathToFileURL(file).href), relative(root, file))

const named = ({ method, path }: OperationInfo) => `${method} ${path}`
const contracts = new Map(declaredOperations.map((one) => [named(one.operation), one]))

export function contractOf(operation: OperationInfo): Contract {
  const contract = contracts.get(named(operation))
  if (!contract) throw new Error(`${named(operation)} is not declared in src/api`)
  return contract
}
