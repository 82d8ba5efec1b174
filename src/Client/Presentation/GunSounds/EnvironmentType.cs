/*
 * Each value is an index into the layer masks of GunSoundSetting.environments.
 */
namespace GunSounds;

public enum EnvironmentType
{
    outdoor = 0,
    indoor = 1,
}
