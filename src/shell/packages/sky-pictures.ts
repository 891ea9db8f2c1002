// Where the pictures of the sky and the horizon are fetched.
import bands from '../../render/sky/pictures/bands.package?package'
import clouds from '../../render/sky/pictures/clouds.package?package'
import moon from '../../render/sky/pictures/moon.package?package'
import skyline from '../../render/sky/pictures/skyline.package?package'
import type { SkyPicture } from '../../render/sky/pictures/wish'
import { type PackageSource, packageModule } from './packages'

/**
 * Nothing is fetched yet: each source imports its module when called with an attempt number, and
 * from 1 on adds that number to the address. The Record type demands a source for each picture.
 */
export const SKY_PICTURES: Record<SkyPicture, PackageSource> = {
  clouds: packageModule(clouds),
  bands: packageModule(bands),
  moon: packageModule(moon),
  skyline: packageModule(skyline),
}
