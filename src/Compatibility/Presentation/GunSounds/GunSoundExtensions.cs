using Client.Presentation;

namespace GunSounds;

/// <summary>Replaces the sounds of guns.</summary>
public static class GunSoundExtensions
{
    /// <summary>Takes the sounds from a list. A loop that is playing goes on.</summary>
    public static void Load(this GunSoundSetting.GunSoundElement layer, AudioClipList audioClipList)
    {
        layer.LoadedLoops = Array.ConvertAll(layer.loopClipIDs, Find);
        layer.LoadedEnds = Array.ConvertAll(layer.endClipIDs, Find);

        AudioClip? Find(int id) => (uint)id < audioClipList.audioClips.Length ? audioClipList.audioClips[id] : null;
    }

    /// <summary>Uses the gun's own clips again, after <see cref="Load"/>.</summary>
    public static void GetEditorClips(this GunSoundSetting.GunSoundElement layer) => layer.LoadedLoops = layer.LoadedEnds = null;
}
