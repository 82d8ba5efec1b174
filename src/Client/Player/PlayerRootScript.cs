using Client.Core;
using Client.Data;
using Client.Presentation;

namespace Client.Player;

/// <summary>The main component of a character, through which all others are reached.</summary>
public sealed partial class PlayerRootScript : ScriptBehaviour
{
    /// <summary>The local player's character; null while there is none.</summary>
    public static PlayerRootScript? self { get => field.Alive(); set; }

    /// <summary>Raised when the local player gets or gives up control of a character, but not when the character is destroyed.</summary>
    public static event Action<PlayerRootScript?>? SelfChanged;

    [NotCloned] public PlayerInfo info = null!;

    /// <summary>The character's input.</summary>
    [NotCloned] public PlayerOpt playerOpt = null!;

    [NotCloned] public PlayerPhysicsMisc physics = null!;
    [NotCloned] public PlayerRigidbodiesRoot rigidbodiesRoot = null!;
    [NotCloned] public Rigidbody[] allRigidbodies = [];
    [NotCloned] public Rigidbody hipRig = null!;
    [NotCloned] public Rigidbody rigTorso = null!;
    [NotCloned] public Rigidbody rigidbodyLeftHand = null!;
    [NotCloned] public Rigidbody rigidbodyRightHand = null!;
    [NotCloned] public TagPlayerHip hip = null!;
    [NotCloned] public TagPlayerRightHand rightHand = null!;
    [NotCloned] public Transform torsoTransform = null!;

    /// <summary>The character's state while it slides on ice.</summary>
    [NotCloned] public SkatingWidget mSkatingWidget = null!;

    /// <summary>Leaves after-images of the character behind, and moves it in a dash.</summary>
    [NotCloned] public PlayerRendererTrailer trailer = null!;

    private readonly KingTrail _kingTrail = new();

    /// <summary>Turned towards where the fighter aims.</summary>
    [NotCloned] public Transform? aimTargetTransform;

    /// <summary>True in the boss form, in which the fighter flies.</summary>
    [NotCloned] public bool flyAble;

    /// <summary>A character of the tutorial.</summary>
    [NotCloned] public bool isRobot;

    /// <summary>A bot. The host moves it.</summary>
    [NotCloned] public bool IsAI;

    /// <summary>Whether the local player controls the character; set by <see cref="SetHasControl"/>.</summary>
    [NotCloned] public bool hasControl;

    public bool HasControl => hasControl;

    /// <summary>Whether the character belongs to the local player's account, and no bot moves it.</summary>
    internal bool IsLocalPlayer => !IsAI && IsSelf(this);

    public static bool IsSelf(PlayerRootScript? fighter) =>
        fighter != null && fighter.info != null && fighter.info.luuid == StaticData.luuid;

    /// <summary>
    /// Gives the local player control of the fighter, and the fighter the player's account, outfit, audio listener and camera. False takes control, account and
    /// listener away again, and so does giving them to another fighter.
    /// </summary>
    public void SetHasControl(bool has = true)
    {
        if (has && self != null && self != this)
        {
            self.SetHasControl(false);
        }
        if (has == hasControl && has == (self == this))
        {
            return;
        }
        hasControl = has;
        info.SetAccount(has ? StaticData.luuid : -Math.Max(1, info.id_in_room));
        this.FetchComponent<LocalControls>().enabled = has;
        self = has ? this : null;
        if (has)
        {
            Wardrobe.DressSelf();
        }
        Settings.SetAudioListenerParentTranform(has ? hip.transform : null);
        SafeInvoker.CallAll(SelfChanged, self);
    }

    public Rigidbody? GetRigidbody(PlayerRigidbodiesRoot.Type type) => rigidbodiesRoot.GetRigidbody(type);

    protected override void Awake()
    {
        // A script may have changed both for a screen of its own. Fights don't stay slow or torn because of that.
        Application.targetFrameRate = CONST.Config.FRAME_RATE_PYHSICS;
        QualitySettings.vSyncCount = CONST.Config.VSYNC_COUNT_PYHSICS;
        allRigidbodies = Array.ConvertAll(GetComponentsInChildren<RigidbodiesBodyUnit>(true), static unit => unit.GetComponent<Rigidbody>()!);
        rigidbodiesRoot = GetComponent<PlayerRigidbodiesRoot>()!;
        physics = GetComponent<PlayerPhysicsMisc>()!;
        info = GetComponent<PlayerInfo>()!;
        playerOpt = GetComponent<PlayerOpt>()!;
        rightHand = GetComponentInChildren<TagPlayerRightHand>(true)!;
        hip = GetComponentInChildren<TagPlayerHip>(true)!;
        hipRig = hip.GetComponent<Rigidbody>()!;
        torsoTransform = GetComponentInChildren<TagPlayerTorso>(true)!.transform;
        rigTorso = torsoTransform.GetComponent<Rigidbody>()!;
        rigidbodyLeftHand = GetComponentInChildren<TagPlayerLeftHand>(true)!.GetComponent<Rigidbody>()!;
        rigidbodyRightHand = rightHand.GetComponent<Rigidbody>()!;
        FindVisuals();
        var aim = GetComponentInChildren<TagPlayerAim>(true);
        aimTargetTransform = aim == null ? null : aim.transform.parent;
        mSkatingWidget = this.FetchComponent<SkatingWidget>();
        mSkatingWidget.mController = this;
        trailer = gameObject.AddComponent<PlayerRendererTrailer>();
        FindCombatComponents();
    }

    protected override void Update() => _kingTrail.Run(this);

    protected override void OnDestroy()
    {
        if (self == this)
        {
            self = null;
        }
    }
}
