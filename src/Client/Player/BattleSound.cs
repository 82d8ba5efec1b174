using Client.Links;
using Client.Presentation;

namespace Client.Player;

/// <summary>Sounds that the player here hears wherever they are made.</summary>
public static class BattleSound
{
    private const float Silent = 0.001f;

    /// <summary>There may be eight others.</summary>
    private const float OfOthers = 0.5f;

    /// <summary>What happens at a place sounds on the local player's character, if there is one, but is heard from there.</summary>
    public static void PlayAt(Vector3 place, AudioClip? clip, float loudness = 1) => PlayOn(PlayerRootScript.self, clip, loudness, place);

    /// <param name="place">Where it is heard, unless that is the fighter's place.</param>
    public static void PlayOn(PlayerRootScript? fighter, AudioClip? clip, float loudness = 1, Vector3? place = null)
    {
        if (MultiPlayerMgr.ins is { Past.IsCatchingUp: true })
        {
            // It was heard when it happened, and now all of it would sound at once.
            return;
        }
        var volume = Settings.ins is { } settings ? settings.soundEffect : 0;
        if (clip != null && volume >= Silent && fighter.Alive()?.audioSource is { } source)
        {
            source.spatialBlend = fighter == PlayerRootScript.self ? 0 : 1;
            // Jumps and landings come by the hundred: none sounds quite like the last one.
            source.pitch = Random.Range(0.95f, 1.05f);
            source.PlayOneShot(clip, volume * loudness, place);
        }
    }

    /// <summary>What a fighter does, such as a jump or a swing: one hears one's own better than the others'.</summary>
    public static void PlayDeed(PlayerRootScript fighter, AudioClip[] clips, float loudness = 1)
    {
        if (clips.Length > 0)
        {
            // Not by the match's own chance: which one comes changes nothing in the fight.
            PlayOn(fighter, clips[System.Random.Shared.Next(clips.Length)], fighter.IsLocal ? loudness : loudness * OfOthers);
        }
    }

    public static void PlayAny(PlayerRootScript? fighter, AudioClip[] clips, float loudness = 1, Vector3? place = null)
    {
        if (clips.Length > 0)
        {
            PlayOn(fighter, clips[Random.Range(0, clips.Length)], loudness, place);
        }
    }
}
