// The pictures of the map's country, its landmarks and its road book.
import { GROUND, grain, landmarkDetail } from './grains'
import { plantColours, plantCoverage } from './plants'
import { roadBook } from './road-book'

export const MAP_PICTURES = [
  ...Object.entries(GROUND).map(([name, shade]) => ({
    file: `assets/map/${name}.webp`,
    width: 256,
    height: 256,
    draw: () => grain(shade, 200),
    quality: 0.5,
  })),
  { file: 'assets/map/landmark-detail.webp', width: 1024, height: 1024, draw: landmarkDetail, quality: 0.6 },
  { file: 'assets/map/plants.webp', width: 768, height: 1024, draw: plantColours, quality: 0.55 },
  { file: 'assets/map/plants-coverage.webp', width: 768, height: 1024, draw: plantCoverage, quality: 0.4 },
  { file: 'assets/map/road-book.webp', width: 1024, height: 1024, draw: roadBook, quality: 0.8 },
]
