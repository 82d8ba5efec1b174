namespace GunSounds;

/// <summary>The sounds of a gun: loops of many shots, and tails in which the last shot of a burst dies away, in layers that play together.</summary>
public sealed class GunSoundSetting : ScriptBehaviour
{
    /// <summary>Seconds from one shot of a loop to the next; 0 for weapons that only have tails, one for each pull of the trigger.</summary>
    public float shotLoopInterval;

    public GunSoundElement[] sounds = [];

    /// <summary>The layers that sound in each <see cref="EnvironmentType"/>, one bit for each layer.</summary>
    public ulong[] environments = [ulong.MaxValue, ulong.MaxValue];

    public bool isOneShot => shotLoopInterval == 0;

    /// <summary>An environment that isn't in the list sounds like the first.</summary>
    public ulong GetEnvironmentMask(EnvironmentType environmentType)
    {
        var index = (uint)environmentType < environments.Length ? (int)environmentType : 0;
        return environments.Length == 0 ? 0 : environments[index];
    }

    /// <summary>One layer.</summary>
    [Serializable]
    public sealed class GunSoundElement
    {
        public string name = "new";
        public AudioClip[] loopEditorClips = [];
        public AudioClip[] endEditorClips = [];

        /// <summary>Sounds for other people's guns, by their numbers in a list that is loaded later; one outside the list is silence.</summary>
        public int[] loopClipIDs = [];
        public int[] endClipIDs = [];

        /// <summary>The clips that are played: the gun's own, until others are loaded.</summary>
        public AudioClip?[] loopClips => LoadedLoops ?? loopEditorClips;
        public AudioClip?[] endClips => LoadedEnds ?? endEditorClips;

        internal AudioClip?[]? LoadedLoops { get; set; }
        internal AudioClip?[]? LoadedEnds { get; set; }

        public bool useLowPassFilter;

        /// <summary>The cutoff frequency over the distance, where 1 is the greatest distance, as in the other curves.</summary>
        public AnimationCurve lowPassFilterCurve = AnimationCurve.Linear(0, 1, 1, 1);

        public float lowpassResonanceQ = 1;

        /// <summary>Whether this layer is the echo of the surroundings, which <see cref="GunSoundSource.reverbVolume"/> can make quieter.</summary>
        public bool isReverb;

        public float volume = 1;
        public AnimationCurve volumeCurve = AnimationCurve.Linear(0, 1, 1, 0);
        public AnimationCurve spatialBlendCurve = AnimationCurve.Linear(0, 0, 1, 1);
    }
}
