using Client.Data;

namespace Client.Presentation;

/// <summary>Sounds by their folder and file name.</summary>
public sealed class AudioLoader : ResourceLoaderBase
{
    public static AudioLoader? ins { get; private set; }

    public override string GetAssetPathPreName() => "Audio/";

    public AudioClip? LoadAudio(string folder, string name) => Load<AudioClip>(folder, $"{folder}/{name}");

    public override void Destroy()
    {
        ins = null;
        base.Destroy();
    }

    protected override void Awake() => ins = this;
}
