/** Spreads consecutive numbers over all nine-digit ones without meeting the same twice, so codes look drawn and stay unique. */
export function scatter(number: number): string {
  return String((number * 6_180_339) % 1_000_000_000).padStart(9, '0')
}

/** EAN-13 barcode: twelve digits and their check digit. */
export function ean13(digits: string): string {
  const sum = [...digits].reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1), 0)
  return digits + String((10 - (sum % 10)) % 10)
}

/** IMEI number: fourteen digits and their check digit. */
export function imei(digits: string): string {
  const sum = [...digits].reduce((total, digit, index) => {
    const value = Number(digit) * (index % 2 ? 2 : 1)
    return total + (value > 9 ? value - 9 : value)
  }, 0)
  return digits + String((10 - (sum % 10)) % 10)
}

const BASE_36 = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ'

/** GSTIN: state code, PAN, "1Z" and the check character. */
export function gstin(stateCode: string, pan: string): string {
  const text = `${stateCode}${pan}1Z`
  const sum = [...text].reduce((total, character, index) => {
    const product = BASE_36.indexOf(character) * (index % 2 ? 2 : 1)
    return total + Math.floor(product / 36) + (product % 36)
  }, 0)
  return text + BASE_36[(36 - (sum % 36)) % 36]
}
