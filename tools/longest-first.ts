import { statSync } from 'node:fs'
import type { TestSequencer, TestSpecification } from 'vitest/node'

/**
 * The order of test files: first those whose paths contain one of these words, then the larger before the smaller.
 * A long one that began last would be waited for when all others have ended.
 */
export const longestFirst = (words: readonly string[]) =>
  class implements TestSequencer {
    shard = (files: TestSpecification[]) => files

    sort(files: TestSpecification[]) {
      const turn = ({ moduleId }: TestSpecification) => {
        const place = words.findIndex(word => moduleId.includes(word))
        return place < 0 ? words.length : place
      }
      const size = ({ moduleId }: TestSpecification) => statSync(moduleId).size
      return files.toSorted((a, b) => turn(a) - turn(b) || size(b) - size(a))
    }
  }
