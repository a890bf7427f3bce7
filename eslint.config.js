import { readdirSync } from 'node:fs'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import { importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

/**
 * Read from the disk at each start, so a new area gets its zone without a change here. The path is
 * relative: ESLint has to start in the folder of the project.
 */
const AREAS = readdirSync('src/pages')

/** The rooms of the house, from the ground up. Each may use those before it, never those after it. */
const ROOMS = ['start', 'locales', 'screen', 'core', 'store', 'services', 'components', 'pages', 'gallery']

/**
 * Matches `export * from './x'`, and `export * as x from './x'` too, because both are the same
 * kind of node.
 */
const NAMED_EXPORTS = { selector: 'ExportAllDeclaration', message: 'Name what you export.' }
/**
 * The `>` asks for a direct parent: `{ ...{ a: 1 } }` is caught, while `{ ...(isOn && { a: 1 }) }`
 * passes, since there the record stands inside of a condition.
 */
const WRITTEN_OUT = {
  selector: 'ObjectExpression > SpreadElement > ObjectExpression',
  message: 'Write the members out: the compiler finds no wrong name in a record inside of another.',
}

/** What the stand-ins may run of `src`: Node.js starts them, and finds nothing that a file imports from '@/…'. */
const FOR_STAND_INS = [
  'services/\\w+/codes',
  'services/(attendance/distance|meals/deadlines|wages/earnings)',
  'core/(dates|decode|encode|ids|values)',
  'store/permissions',
  'screen/page-table',
  'locales/.+',
]

/** For what asks and tells users. */
const ONLY_TYPES = {
  allowTypeImports: true,
  message: 'Services give the work; pages ask, do it, and tell how it went.',
}

export default ts.config(
  { ignores: ['dist', 'src/components.d.ts'] },
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  {
    files: ['**/*.{ts,vue}'],
    languageOptions: { parserOptions: { parser: ts.parser } },
    plugins: { 'import-x': importX },
    settings: {
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'], 'vue-eslint-parser': ['.vue'] },
      'import-x/resolver-next': [createTypeScriptImportResolver()],
      'import-x/extensions': ['.ts', '.vue'],
    },
    rules: {
      'import-x/no-cycle': 'error',
      'import-x/no-restricted-paths': [
        'error',
        {
          zones: [
            ...ROOMS.slice(0, -1).map((room, at) => ({
              target: `src/${room}`,
              from: ROOMS.slice(at + 1).map((later) => `src/${later}`),
              message: 'A room uses only the rooms that stand above it in the README.',
            })),
            ...AREAS.map((area) => ({
              target: `src/pages/${area}`,
              from: AREAS.filter((other) => other !== area).map((other) => `src/pages/${other}`),
              message: 'What several areas use is a shared component.',
            })),
          ],
        },
      ],
      // Answers of the back end and of the phone app come in as `any` and get their types there.
      '@typescript-eslint/no-explicit-any': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { varsIgnorePattern: '^_', argsIgnorePattern: '^_' }],
      'no-restricted-syntax': ['error', NAMED_EXPORTS],
      // The formatter's business, or not ours.
      'vue/max-attributes-per-line': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/first-attribute-linebreak': 'off',
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/attributes-order': 'off',
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    languageOptions: { parserOptions: { projectService: true, extraFileExtensions: ['.vue'] } },
    rules: {
      'no-restricted-syntax': ['error', NAMED_EXPORTS, WRITTEN_OUT],
      // A promise that nobody waits for is marked by `void`.
      '@typescript-eslint/no-floating-promises': 'error',
    },
  },
  {
    files: ['src/services/**/*.ts'],
    ignores: ['**/*.test.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          patterns: [
            { regex: '^@/(core/(action|navigation)|screen/(dialogs|toast|loading))$', ...ONLY_TYPES },
            { regex: '^@/screen$', importNamePattern: '^(confirm|notify|\\w*(Toast|Loading))$', ...ONLY_TYPES },
          ],
        },
      ],
    },
  },
  {
    files: ['standins/**/*.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              regex: `/src/(?!(${FOR_STAND_INS.join('|')})$)`,
              allowTypeImports: true,
              message:
                "`npm start` would fail. Import only types from here; numbers that both need stand in the subject's codes.ts.",
            },
          ],
        },
      ],
    },
  },
)
