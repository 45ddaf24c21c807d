/*
 * Sets the lint rules as a list of entries that ESLint reads from top to bottom: where several
 * entries match a file, the later one decides a rule they share. The presets come first, then the
 * rules for the whole project, then entries that tighten or loosen them by folder. Type-aware
 * rules take their types from tsconfig.json, for the scripts in .vue files too. Code under src/
 * has to reach the network, storage and navigation through services, except in src/platform/ and
 * in tests.
 */
import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'

/**
 * A path matches the module's exact name, and its message tells the writer what to use instead.
 */
const viaService = {
  paths: [
    { name: 'axios', message: 'Send calls through services.httpClient, or write a REST client with restClient().' },
    { name: 'pouchdb-browser', message: 'Open databases through services.localDatabases.' },
    { name: 'pouchdb-core', message: 'Open databases through services.localDatabases.' },
    { name: 'vue-router', message: 'Move between screens with services.navHandler.' },
    { name: 'socket.io-client', message: 'Use services.socketClient.' }
  ]
}

/**
 * An entry with nothing but `ignores` takes those folders out of linting altogether, while
 * `ignores` beside `files` only narrows its own entry. Moving entries changes the result:
 * `no-console` is off in desktop/ because that entry follows the shared rules, and type-aware
 * rules are off for .js files because theirs comes last.
 */
export default tseslint.config(
  { ignores: ['dist/**', 'node_modules/**', 'data/**'] },
  ...tseslint.configs.recommendedTypeChecked,
  ...vue.configs['flat/essential'],
  {
    languageOptions: {
      parserOptions: { parser: tseslint.parser, project: './tsconfig.json', extraFileExtensions: ['.vue'] }
    },
    rules: {
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/consistent-type-imports': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/only-throw-error': 'off',
      '@typescript-eslint/prefer-promise-reject-errors': 'off',
      '@typescript-eslint/require-await': 'off',
      // Services and screens are closures: their functions work without their object.
      '@typescript-eslint/unbound-method': 'off',
      // Features add their services to an interface by extending it.
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'with-single-extends' }],
      'vue/multi-word-component-names': 'off',
      'no-duplicate-imports': 'error',
      'no-console': 'error'
    }
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/platform/**', 'src/**/*.test.ts'],
    rules: {
      'no-restricted-imports': ['error', viaService],
      'no-restricted-globals': [
        'error',
        { name: 'localStorage', message: 'Use services.deviceStorage.' },
        { name: 'sessionStorage', message: 'Use services.deviceStorage.' },
        { name: 'fetch', message: 'Use services.httpClient.' },
        { name: 'alert', message: 'Use the screen kit: screen.showAlertPopup().' },
        { name: 'confirm', message: 'Use the screen kit: screen.confirmPopup().' }
      ]
    }
  },
  { files: ['store-server/**', 'desktop/**', 'test/**', 'scripts/**'], rules: { 'no-console': 'off' } },
  {
    files: ['test/trade/**'],
    rules: {
      '@typescript-eslint/restrict-template-expressions': ['error', { allow: [{ from: 'file', name: 'Fraction' }] }]
    }
  },
  { files: ['**/*.js'], ...tseslint.configs.disableTypeChecked }
)
