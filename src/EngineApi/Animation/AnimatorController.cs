namespace EngineApi;

/// <summary>
/// The states and parameters of an animator, from a text file:
/// <code>
/// float speed: 0                    # parameters: bool, int, float, trigger
/// trigger hit
/// state idle                        # the first state is the one to begin with
///   loop: yes
///   object Body/Arm                 # what moves, by its path; / is the animator's own object
///     rotation.z: 0 -5, 1 5, 2 -5   # time and value of each key, with a smooth curve between them
///     scale: 0 1, 2 1.2
///   object /
///     SpriteRenderer.color: straight 0 #ffffff, 2 #ffffff00
///     SpriteRenderer.flipX: 0 no, 1 yes
///   event 0.5: PlayStep left        # calls a method of the animator's object
///   to walk: speed > 0.1, fade 0.2
/// state hurt
///   length: 0.4
///   to idle: end
/// any
///   to hurt: hit
/// </code>
/// Keys can also go "straight" or "jump" from one to the next, or have slopes: time, value, slope before, slope after.
/// </summary>
public sealed class AnimatorController : Object
{
    private readonly Dictionary<string, AnimatorState> _states = [];

    internal AnimatorController(string path) => this.path = path;

    public string path { get; }

    /// <summary>In the order of the file.</summary>
    public IReadOnlyList<AnimationClip> animationClips => _clips;

    internal AnimatorState? first { get; private set; }

    /// <summary>Whether no state plays until a script starts one.</summary>
    internal bool startsOnRequest { get; init; }

    internal List<AnimatorTransition> anyStateTransitions { get; } = [];

    /// <summary>Starting values; a trigger is 0 until it is set.</summary>
    internal Dictionary<string, float> parameters { get; } = [];

    internal HashSet<string> triggers { get; } = [];

    private readonly List<AnimationClip> _clips = [];

    /// <summary>Loads a controller file once, and logs errors in it.</summary>
    public static AnimatorController? Load(string path) => Assets.Load<AnimatorController>(path);

    public static AnimatorController Parse(string path, string text) => new AnimatorReader(path).Read(text);

    internal static AnimatorController? FromFile(string path) => ContentFiles.ReadText(path) is { } text ? Parse(path, text) : null;

    internal AnimatorState? Find(string name) => _states.GetValueOrDefault(name);

    internal void Add(AnimatorState state)
    {
        first ??= state;
        _states[state.name] = state;
        _clips.Add(state.clip);
    }
}
