using System.Globalization;
using Client.Core;
using Client.Data;

namespace Client.Player;

/// <summary>A character's outfit: garments from the folder Skin, each attached to a body part. Limbs that are covered completely aren't drawn.</summary>
public sealed class CharacterSkin : ScriptBehaviour
{
    private const string EventGroup = "cskin";

    /// <summary>The body parts of each limb, in the order of the limbs in a visibility mask. Head and torso count as limbs, too.</summary>
    private static readonly SkinPartType[][] s_limbs =
    [
        CONST.Config.MainHeads, CONST.Config.MainTorsos, CONST.Config.LeftHands, CONST.Config.RightHands, CONST.Config.LeftLegs, CONST.Config.RightLegs,
    ];

    private readonly List<SkinPart> _wornParts = [];

    /// <summary>The garments that the character was last given to wear.</summary>
    public List<string>?[] Garments { get; private set; } = SkinParts.Create();

    /// <summary>True while a ready-made costume hides the character from head to foot. The outfit reappears when the costume is taken off.</summary>
    public bool IsHiddenByCostume { get; private set; }

    /// <summary>Where garments are attached, by the number of their body part.</summary>
    public Transform?[] amounts = [];

    /// <summary>
    /// Replaces the whole outfit, and returns which limbs are still drawn. Garments that don't exist and invalid names are left out, since the lists of other
    /// players come over the network.
    /// </summary>
    public short Wear(List<string>?[] parts)
    {
        UnLoadAllSkinPart();
        Garments = parts;
        for (var type = 1; type < parts.Length && !IsHiddenByCostume; type++)
        {
            foreach (var id in parts[type] ?? [])
            {
                LoadSkinPart(type, id);
            }
        }
        var visible = IsHiddenByCostume ? CONST.Config.JOINT_ALL_UNVISIBLE : GetJointVisibleValue();
        GetComponent<PlayerRootScript>()?.SetJointRendererVisible(visible);
        return visible;
    }

    /// <summary>Hides the outfit while the character wears a costume, or shows it again.</summary>
    public void Cover(bool isCovered)
    {
        IsHiddenByCostume = isCovered;
        Wear(Garments);
    }

    /// <summary>Puts on a garment, or both of a pair; true also for an empty name.</summary>
    public bool LoadSkinPart(int type, string? id)
    {
        if (string.IsNullOrEmpty(id))
        {
            return true;
        }
        // Strings from other clients may end with zero characters.
        id = id.Length > 1 ? id.TrimEnd('\0') : id;
        var kind = (SkinPartType)type;
        return GetSides(kind) is var (left, right)
            ? TryAddSkinPart(left, id, kind) != null & TryAddSkinPart(right, id, kind) != null
            : TryAddSkinPart(kind, id, kind) != null;
    }

    /// <summary>Withdraws one request for a garment; true if it was the last one and the garment is gone.</summary>
    public bool UnLoadSkinPart(int type, string id)
    {
        var kind = (SkinPartType)type;
        return GetSides(kind) is var (left, right)
            ? TryUnLoadSkinPart((int)left, id, kind) & TryUnLoadSkinPart((int)right, id, kind)
            : TryUnLoadSkinPart(type, id, kind);
    }

    /// <summary>Removes all garments from a body part, however often they were requested.</summary>
    public void UnLoadSkinPartAll(int type) => TakeOff(part => (int)part.Key.Slot == type);

    public void UnLoadAllSkinPart() => TakeOff(static _ => true);

    /// <summary>A bit for each limb that isn't completely covered.</summary>
    public short GetJointVisibleValue()
    {
        var visible = CONST.Config.JOINT_ALL_VISIBLE;
        for (var i = 0; i < s_limbs.Length; i++)
        {
            if (Array.TrueForAll(s_limbs[i], slot => _wornParts.Exists(part => part != null && part.Covers == slot)))
            {
                visible &= (short)~(1 << i);
            }
        }
        return visible;
    }

    /// <param name="requestedType">The body part whose folder the garment comes from: that of the pair, or the same one.</param>
    public SkinPart? TryAddSkinPart(SkinPartType partType, string id, SkinPartType requestedType)
    {
        var key = (partType, id, requestedType);
        if (Find(key) is { } worn)
        {
            worn.usingCount++;
            return worn;
        }
        if ((uint)partType >= amounts.Length || amounts[(int)partType].Alive() is not { } slot
            || SkinLoader.ins?.LoadSkinPart(requestedType.ToString(), id) is not { } garment)
        {
            Debug.LogError($"can not find skinpart {partType}  {id}");
            return null;
        }
        if (garment.GetComponent<SkinPart>() is not { } part)
        {
            Debug.LogError($"check this prefab,whether it has the script, SkinPart: {requestedType}  {id}");
            Destroy(garment);
            return null;
        }
        if (partType != requestedType)
        {
            Mirror(garment.transform, partType);
        }
        (part.Key, part.usingCount) = (key, 1);
        garment.transform.SetParent(slot, false);
        Utils.ChangeLayer(garment.transform, gameObject.layer);
        _wornParts.Add(part);
        return part;
    }

    public bool TryUnLoadSkinPart(int type, string id, SkinPartType requestedType)
    {
        var key = ((SkinPartType)type, id, requestedType);
        if (Find(key) is not { } part || --part.usingCount > 0)
        {
            return false;
        }
        TakeOff(each => each == part);
        return true;
    }

    protected override void Awake()
    {
        Base.Events.ins.Add(EventGroup, "load_skin_part", value => HandleEvent(value, LoadSkinPart), this);
        Base.Events.ins.Add(EventGroup, "unload_skin_part", value => HandleEvent(value, UnLoadSkinPart), this);
        Base.Events.ins.Add(EventGroup, "unload_skin_parts", _ =>
        {
            UnLoadAllSkinPart();
            return true;
        }, this);
    }

    protected override void OnDestroy() => Base.Events.ins.Remove(this);

    private static (SkinPartType Left, SkinPartType Right)? GetSides(SkinPartType pair) => pair switch
    {
        SkinPartType.Hand => (SkinPartType.Hand_Left, SkinPartType.Hand_Right),
        SkinPartType.Arm => (SkinPartType.Arm_Left, SkinPartType.Arm_Right),
        SkinPartType.Elbow => (SkinPartType.Elbow_Left, SkinPartType.Elbow_Right),
        SkinPartType.Knee => (SkinPartType.Knee_Left, SkinPartType.Knee_Right),
        SkinPartType.Leg => (SkinPartType.Leg_Left, SkinPartType.Leg_Right),
        _ => null,
    };

    private static void Mirror(Transform garment, SkinPartType slot)
    {
        if (slot is SkinPartType.Arm_Right or SkinPartType.Elbow_Right or SkinPartType.Hand_Right or SkinPartType.Knee_Right or SkinPartType.Leg_Right)
        {
            garment.localPosition = Vector3.Scale(garment.localPosition, new Vector3(-1, 1, 1));
        }
        if (slot is SkinPartType.Arm_Right or SkinPartType.Elbow_Right or SkinPartType.Hand_Right)
        {
            garment.localEulerAngles += new Vector3(0, 180, 0);
        }
    }

    /// <summary>Scripts pass the type and the name, which may be a number.</summary>
    private static bool HandleEvent(object? value, Func<int, string, bool> action)
    {
        if (value is object?[] and [IConvertible number and not string, IConvertible name]
            && name.ToString(CultureInfo.InvariantCulture) is { Length: > 0 } id && (int)number.ToDouble(null) is >= 1 and var type)
        {
            action(type, id);
        }
        return value is object?[];
    }

    private SkinPart? Find((SkinPartType, string, SkinPartType) key) => _wornParts.Find(part => part != null && part.Key == key);

    private void TakeOff(Predicate<SkinPart> match)
    {
        foreach (var part in _wornParts.FindAll(match))
        {
            if (part != null)
            {
                part.ResumeOriginBody();
                // A garment that was put on in the same frame would still get Start, and hide the head again.
                part.gameObject.SetActive(false);
                Destroy(part.gameObject);
            }
        }
        _wornParts.RemoveAll(match);
    }
}
