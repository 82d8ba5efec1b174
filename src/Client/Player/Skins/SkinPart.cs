using Client.Data;

namespace Client.Player;

/// <summary>On the first object of every skin piece: which place it is made for, and what it covers.</summary>
public abstract class SkinPart(SkinPartType type) : ScriptBehaviour
{
    /// <summary>The place whose limb it counts for, when that isn't the one where it hangs.</summary>
    public SkinPartType ArtShowType;

    /// <summary>What is seen of the usual head below it.</summary>
    public Head3DType headType;

    /// <summary>An older way to ask for the bare ball.</summary>
    public bool isUse3DHead;

    public SkinPartType Type { get; } = type;

    /// <summary>How often this piece was asked for; it is taken off when the last request is taken back.</summary>
    [NotCopied] public int usingCount { get; internal set; }

    /// <summary>Where it hangs, its name, and whose folder it came from: a right glove comes from that of the pair.</summary>
    internal (SkinPartType Slot, string Id, SkinPartType Source) Key { get; set; }

    /// <summary>The place that it hides; nothing when it only decorates.</summary>
    internal SkinPartType Covers
    {
        get
        {
            var place = ArtShowType == SkinPartType.None ? Key.Slot : ArtShowType;
            return place == SkinPartType.Head && headType == Head3DType.NoUse ? SkinPartType.None : place;
        }
    }

    protected CharacterSkin? Wearer => GetComponentInParent<CharacterSkin>(true);

    protected PlayerHeadVisual? Head => Wearer?.GetComponentInChildren<PlayerHeadVisual>(true);

    /// <summary>Gives back the head that was below it.</summary>
    public virtual void ResumeOriginBody()
    {
        if (headType != Head3DType.NoUse)
        {
            Head?.SetBallMode(Head3DType.NoUse);
        }
    }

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

/// <summary>What is seen of the usual head.</summary>
public enum Head3DType
{
    /// <summary>All of it: the piece is a hat, or ears.</summary>
    NoUse = 0,

    /// <summary>The ball without its face.</summary>
    DefaultBall = 1,

    /// <summary>Nothing: the piece is a head itself.</summary>
    Normal3D = 2,
}
