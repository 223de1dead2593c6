import vue from 'eslint-plugin-vue'
import typescript from 'typescript-eslint'

/** Which rooms of the house a room may import, from the lowest up. */
const rooms = {
  rules: [],
  utils: ['rules'],
  platform: ['utils'],
  stack: ['platform', 'utils'],
  api: ['rules'],
  services: ['api', 'stack', 'platform', 'utils', 'rules'],
  components: ['services', 'api', 'stack', 'platform', 'utils', 'rules'],
  pages: ['components', 'services', 'api', 'stack', 'platform', 'utils', 'rules'],
}

const walls = Object.entries(rooms).map(([room, open]) => ({
  files: [`src/${room}/**/*.{ts,vue}`],
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          {
            regex: `^@/(?!(${[room, ...open].join('|')})(/|$))`,
            message: `src/${room} may import only ${open.join(', ') || 'itself'}.`,
          },
          { regex: `^(\\.\\./)+(${Object.keys(rooms).join('|')})/`, message: 'Name another room by "@/".' },
        ],
      },
    ],
  },
}))

/** A file that does the one thing has to do the others, too. */
const together = (doing, names, message) => ({
  selector: names.map((name) => `Program:has(${doing}):not(:has(Identifier[name="${name}"]))`).join(', '),
  message,
})
const sharedForm = together(
  'CallExpression[callee.name="useDraft"]',
  ['meets'],
  'Colleagues write here, too: ask draft.meets() before it is sent.',
)
const inspectionPage = together(
  'MemberExpression[property.name="updateCheckInfo"]',
  ['takeUpCheck', 'meets', 'sent'],
  'Colleagues write into inspections, too: read it again by takeUpCheck(), let useDraft() ask whether it meets() that, and say when it is sent().',
)

export default typescript.config(
  { ignores: ['dist', 'android', 'ios', 'node_modules', '.cache', 'src/components.d.ts'] },
  ...typescript.configs.recommended,
  ...vue.configs['flat/essential'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: typescript.parser } } },
  {
    rules: {
      'vue/multi-word-component-names': 'off',
      'no-undef': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/no-empty-object-type': 'off',
      'vue/no-v-html': 'error',
      'no-restricted-syntax': ['error', sharedForm],
    },
  },
  {
    files: ['src/pages/**/*.vue'],
    rules: { 'no-restricted-syntax': ['error', sharedForm, inspectionPage] },
  },
  ...walls,
)
