using Client.Player;

namespace Client.Weapons;

/// <summary>A weapon that lies or flies in the level.</summary>
public sealed class WeaponArmer : ScriptBehaviour
{
    public const float DEFAULT_CANBEPICKUP_TIME = 0.8f;
    private const float FreshlyLetGo = 0.5f;

    public AudioClip[] touchSounds = [];

    /// <summary>Seconds until somebody may take it; it counts for thrown and dropped ones.</summary>
    [NotCopied] public float canbeArmer = 1;

    [NotCopied] public bool hasBeenDiscard;

    /// <summary>A character threw or dropped it.</summary>
    [NotCopied] public bool hasBeenDependedcs;

    /// <summary>Seconds for which it still belongs to who let it go.</summary>
    [NotCopied] public float dropTime;

    /// <summary>Thrown, and still dangerous.</summary>
    [NotCopied] public bool canTakeDamage;

    /// <summary>Who threw it.</summary>
    [NotCopied] public PlayerRootScript? who;

    [NotCopied] public PlayerRootScript? droper;

    /// <summary>The same on all machines.</summary>
    [NotCopied] public int SpawnId = -1;

    /// <summary>Which weapon it is, counted from 1.</summary>
    [NotCopied] public int WeaponIndex;

    public void Init(int spawnId, int idx) => (SpawnId, WeaponIndex) = (spawnId, idx);

    public void SetThrowThisArmer(PlayerRootScript d, int layer)
    {
        LetGo(true);
        who = d;
    }

    public void SetDropThisArmer(PlayerRootScript droper)
    {
        LetGo(false);
        this.droper = droper;
    }

    protected override void Start() => hasBeenDiscard = true;

    protected override void Update()
    {
        if (SpawnId >= 0)
        {
            canbeArmer -= Time.deltaTime;
            dropTime -= Time.deltaTime;
        }
    }

    private void LetGo(bool isDangerous)
    {
        hasBeenDiscard = hasBeenDependedcs = true;
        canTakeDamage = isDangerous;
        dropTime = FreshlyLetGo;
    }
}
