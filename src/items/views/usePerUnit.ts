import { useScreen } from '../../core/useScreen'
import type { EditorBase } from '../editor/editorBase'

/** "per Kg", to stand beside a price. Nothing without a unit. */
export function usePerUnit(): (unitId: number | string) => string {
  const screen = useScreen<Pick<EditorBase, 'getUnitName'>>()
  return unitId => (unitId ? `per ${screen.getUnitName(unitId)}` : '')
}
