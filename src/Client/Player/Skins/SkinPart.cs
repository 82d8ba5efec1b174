using Client.Data;

namespace Client.Player;

/// <summary>The component on the root object of every garment: the body part that the garment is made for, and what it covers.</summary>
public abstract class SkinPart(SkinPartType type) : ScriptBehaviour
{
    /// <summary>The body part that the garment counts for, if that isn't the one it is attached to.</summary>
    public SkinPartType ArtShowType;

    /// <summary>What remains visible of the usual head.</summary>
    public Head3DType headType;

    /// <summary>The older form of <see cref="Head3DType.DefaultBall"/>.</summary>
    public bool isUse3DHead;

    public SkinPartType Type { get; } = type;

    /// <summary>The number of requests for the garment that haven't been withdrawn; at 0 it is removed.</summary>
    [NotCloned] public int usingCount { get; internal set; }

    /// <summary>The body part that wears the garment, the garment's name, and the folder it is from: both gloves of a pair are from the same one.</summary>
    internal (SkinPartType Slot, string Id, SkinPartType Folder) Key { get; set; }

    /// <summary>The body part that the garment counts as covering; none for hats and ears.</summary>
    internal SkinPartType Covers
    {
        get
        {
            var slot = ArtShowType == SkinPartType.None ? Key.Slot : ArtShowType;
            return slot == SkinPartType.Head && headType == Head3DType.NoUse ? SkinPartType.None : slot;
        }
    }

    protected CharacterSkin? Wearer => GetComponentInParent<CharacterSkin>(true);

    protected PlayerHeadVisual? Head => Wearer?.GetComponentInChildren<PlayerHeadVisual>(true);

    /// <summary>Shows the usual head again.</summary>
    public virtual void ResumeOriginBody()
    {
        if (headType != Head3DType.NoUse)
        {
            Head?.SetBallMode(Head3DType.NoUse);
        }
    }

    /// <summary>Hides what the garment replaces of the usual head.</summary>
    public void CheckOverride() => Head?.SetBallMode(headType);

    protected override void Awake()
    {
        if (headType == Head3DType.NoUse && isUse3DHead)
        {
            headType = Head3DType.DefaultBall;
        }
    }

    protected override void Start()
    {
        if (ArtShowType == SkinPartType.Head)
        {
            CheckOverride();
        }
    }
}

/// <summary>What remains visible of the usual head.</summary>
public enum Head3DType
{
    /// <summary>All of it: the garment is a hat, or ears.</summary>
    NoUse = 0,

    /// <summary>The ball without its face.</summary>
    DefaultBall = 1,

    /// <summary>Nothing: the garment is a head itself.</summary>
    Normal3D = 2,
}
