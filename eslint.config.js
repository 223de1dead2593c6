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

/** For each room the rule that refuses other imports. */
const walls = Object.entries(rooms).map(([room, allowedRooms]) => ({
  files: [`src/${room}/**/*.{ts,vue}`],
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          {
            regex: `^@/(?!(${[room, ...allowedRooms].join('|')})(/|$))`,
            message: `src/${room} may import only ${allowedRooms.join(', ') || 'itself'}.`,
          },
          { regex: `^(\\.\\./)+(${Object.keys(rooms).join('|')})/`, message: 'Name another room by "@/".' },
        ],
      },
    ],
  },
}))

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
      'no-restricted-syntax': [
        'error',
        {
          selector: 'SpreadElement > :matches(ObjectExpression, ArrayExpression)',
          message: 'Write the fields themselves: TypeScript checks no fields of a literal that is spread.',
        },
      ],
    },
  },
  {
    files: ['src/pages/**/*.vue'],
    rules: {
      'no-restricted-properties': [
        'error',
        {
          property: 'updateCheckInfo',
          message:
            'Colleagues write into inspections, too: useCheckTexts() shows their words and sends yours.',
        },
      ],
    },
  },
  ...walls,
)
