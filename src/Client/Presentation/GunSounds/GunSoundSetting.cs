namespace GunSounds;

/// <summary>How an automatic weapon sounds: loops of many shots, and tails for the end of a burst, in layers.</summary>
public sealed class GunSoundSetting : ScriptBehaviour
{
    [Serializable]
    public sealed class GunSoundElement
    {
        public string name = "new";
        public AudioClip[] loopEditorClips = [];
        public AudioClip[] endEditorClips = [];
        public float volume = 1;
    }

    /// <summary>Seconds from one shot of a loop to the next.</summary>
    public float shotLoopInterval;
    public GunSoundElement[] sounds = [];
}
