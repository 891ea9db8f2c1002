// The pictures of the map's country, its shops, its landmarks and its road book.
import { SIGN_SHEET } from '../../../src/render/map-pictures/sign-cells'
import { STORE_SHEET } from '../../../src/render/map-pictures/storefront-cells'
import { GROUND, grain, landmarkDetail } from './grains'
import { plantColours, plantCoverage } from './plants'
import { roadBook } from './road-book'
import { BILLBOARDS } from './shops/billboards'
import { BOARDS } from './shops/boards'
import { sheet } from './shops/kit'
import { POSTERS } from './shops/posters'
import { FOOD } from './shops/rooms-food'
import { SERVICES } from './shops/rooms-services'
import { WARES } from './shops/rooms-wares'
import { BANNERS, CURTAINS, LIGHT_BOXES } from './shops/small-signs'
import { windows } from './shops/windows'

/**
 * The tables are merged by key, and a later one replaces an equal key of an earlier one, so names
 * have to differ across them.
 */
export const SIGN_DRAWINGS = { ...BILLBOARDS, ...LIGHT_BOXES, ...BANNERS, ...CURTAINS, ...POSTERS }
export const STORE_DRAWINGS = { ...FOOD, ...WARES, ...SERVICES, ...BOARDS }

/**
 * Wrapped in a function, so that the sheet is put together only when main.ts draws this picture.
 */
const signs = () => sheet(SIGN_SHEET, SIGN_DRAWINGS)
const storefronts = () => sheet(STORE_SHEET, STORE_DRAWINGS)

/**
 * The sizes repeat what the drawings use: 1024 is four cells of 256 for the landmarks, and the
 * plants take three squares of 256 across, with three rows and two bands of 128 down. A change
 * there has to be made here as well.
 */
export const MAP_PICTURES = [
  ...Object.entries(GROUND).map(([name, shade]) => ({
    file: `assets/map/${name}.webp`,
    width: 256,
    height: 256,
    // The mean of 200 is the one the test checks for the grounds; the landmarks' materials use
    // 204.
    draw: () => grain(shade, 200),
    quality: 0.5,
  })),
  { file: 'assets/map/landmark-detail.webp', width: 1024, height: 1024, draw: landmarkDetail, quality: 0.6 },
  { file: 'assets/map/plants.webp', width: 768, height: 1024, draw: plantColours, quality: 0.55 },
  { file: 'assets/map/plants-coverage.webp', width: 768, height: 1024, draw: plantCoverage, quality: 0.4 },
  { file: 'assets/map/road-book.webp', width: 1024, height: 1024, draw: roadBook, quality: 0.8 },
  { file: 'assets/map/signs.webp', width: 1024, height: 2048, draw: signs, quality: 0.72 },
  { file: 'assets/map/storefronts.webp', width: 1024, height: 1024, draw: storefronts, quality: 0.85 },
  { file: 'assets/map/windows.webp', width: 512, height: 384, draw: windows, quality: 0.75 },
]
