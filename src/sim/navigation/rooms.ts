/*
 * Gathers the four sets of navigation methods, which work on one drive.
 */
import { navigation } from './navigation'
import { targetPreview } from './target-preview'
import { turnChoice } from './turn-choice'
import { voicePrompts } from './voice-prompts'

export const navigationRooms = [turnChoice, navigation, targetPreview, voicePrompts] as const
