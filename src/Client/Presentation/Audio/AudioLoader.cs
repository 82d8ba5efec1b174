using Client.Data;

namespace Client.Presentation;

/// <summary>Sounds by their folder and file name.</summary>
public sealed class AudioLoader : ResourceLoader<AudioLoader>
{
    public override string GetAssetPathPreName() => "Audio/";

    public AudioClip? LoadAudio(string folder, string name) => Load<AudioClip>(folder, $"{folder}/{name}");
}
