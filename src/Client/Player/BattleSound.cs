using Client.Multiplayer;
using Client.Presentation;

namespace Client.Player;

/// <summary>Plays the sounds of a fight, at the volume from the settings.</summary>
public static class BattleSound
{
    private const float MinVolume = 0.001f;

    /// <summary>A factor on the volume of other fighters' actions, which together would drown the player's own.</summary>
    private const float OtherFightersVolume = 0.5f;

    /// <summary>Plays a sound at a position in the level. It needs the local player's character, whose audio source it uses.</summary>
    public static void PlayAt(Vector3 position, AudioClip? clip, float loudness = 1) => PlayOn(PlayerRootScript.self, clip, loudness, position);

    /// <summary>Plays a sound with a fighter's audio source.</summary>
    /// <param name="position">Where the sound comes from; by default from the fighter.</param>
    public static void PlayOn(PlayerRootScript? fighter, AudioClip? clip, float loudness = 1, Vector3? position = null)
    {
        if (MultiPlayerMgr.ins is { LateJoin.IsCatchingUp: true })
        {
            // Past events that are applied after loading would all sound at once.
            return;
        }
        var volume = Settings.ins is { } settings ? settings.soundEffect : 0;
        if (clip != null && volume >= MinVolume && fighter.Alive()?.audioSource is { } source)
        {
            source.spatialBlend = fighter == PlayerRootScript.self ? 0 : 1;
            // Varies the pitch, since the same few sounds are heard hundreds of times.
            source.pitch = Random.Range(0.95f, 1.05f);
            source.PlayOneShot(clip, volume * loudness, position);
        }
    }

    /// <summary>Plays the sound of a fighter's action, such as a jump or a swing. Those of other fighters are quieter.</summary>
    public static void PlayActionSound(PlayerRootScript fighter, AudioClip[] clips, float loudness = 1)
    {
        if (clips.Length > 0)
        {
            // Not the game's Random: PlayOn takes one number from it for the pitch, and a second one would change how a fight with a given seed goes on.
            PlayOn(fighter, clips[System.Random.Shared.Next(clips.Length)], fighter.IsLocalPlayer ? loudness : loudness * OtherFightersVolume);
        }
    }

    public static void PlayRandom(PlayerRootScript? fighter, AudioClip[] clips, float loudness = 1, Vector3? position = null)
    {
        if (clips.Length > 0)
        {
            PlayOn(fighter, clips[Random.Range(0, clips.Length)], loudness, position);
        }
    }
}
