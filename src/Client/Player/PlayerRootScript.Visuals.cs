using Client.Data;
using Client.Multiplayer;
using Client.Presentation;

namespace Client.Player;

/// <content>Colors, and which parts of the fighter are drawn.</content>
public sealed partial class PlayerRootScript
{
    /// <summary>Head, trunk, left arm, right arm, left leg, right leg: the order of a visibility mask's bits.</summary>
    public Renderer[] jointRenderers = [];

    /// <summary>True for winners who are jumping for joy.</summary>
    public bool IsCelebrating => GetComponent<Cheering>() != null;

    /// <summary>Shows the crown, the name and the other marks above the head.</summary>
    [NotCloned] public CharacterMiscSet? MiscSet { get; private set; }

    [NotCloned] public CharacterSkin? Skin { get; private set; }

    /// <summary>True if after-images behind the fighter are switched on, as they are by default for the local player.</summary>
    internal bool LeavesAfterimages =>
        IsLocalPlayer ? StaticData.LineRendererVisible : StaticData.otherPlayerSkinInfo.GetValueOrDefault(info.uuid) is { LineRendererVisible: true };

    /// <summary>True while the fighter is held in place until the next level begins, dead or alive.</summary>
    internal bool AwaitsLevel => hipRig.isKinematic && !IMatch.IsOver;

    /// <summary>True if the fighter is dead while the level goes on.</summary>
    public bool IsOut => info.isNotAlive && !AwaitsLevel;

    public void SetJointRendererVisible(short mask)
    {
        for (var i = 0; i < jointRenderers.Length; i++)
        {
            jointRenderers[i].enabled = (mask & 1 << i) != 0;
        }
    }

    /// <summary>Paints the fighter in one of the colors that players can choose.</summary>
    /// <param name="layer">Only noted in the fighter's info; the color doesn't depend on it.</param>
    public static void SetColor(PlayerRootScript? fighter, int colorId, int layer)
    {
        colorId = WCommonDefine.IsColorId(colorId) ? colorId : 1;
        SetColor(fighter, WCommonDefine.RoleColors[colorId - 1], layer, colorId);
    }

    public static void SetColor(PlayerRootScript? fighter, Color color, int layer, int colorId)
    {
        if (fighter == null || fighter.info == null || color == fighter.info.myColor)
        {
            return;
        }
        var info = fighter.info;
        info.layer = layer;
        info.myColor = info.myEffectColor = color;
        info.base_info_colorId = (byte)colorId;
        foreach (var limb in fighter.jointRenderers)
        {
            if (limb is LitRenderer lit)
            {
                lit.color = color;
            }
        }
        foreach (var line in fighter.GetComponentsInChildren<LineRendererPositionModifier>(true))
        {
            line.SetColor(color);
        }
        if (fighter.GetComponentInChildren<PlayerHeadVisual>(true) is { } head)
        {
            head.SetColor(color, colorId);
        }
        fighter.GetComponentInChildren<CharacterMiscSet>(true)?.SetColor(color);
        foreach (var part in fighter.GetComponentsInChildren<SetSkinPartColor>(true))
        {
            part.SetColor();
        }
    }

    private void FindVisuals()
    {
        Skin = GetComponent<CharacterSkin>();
        MiscSet = GetComponentInChildren<CharacterMiscSet>(true);
        _bossParts = GetComponentsInChildren<BossParticle>(true);
        UpdateBossLook();
        if (jointRenderers.Length == 0 && GetComponentInChildren<TagPlayerRenderers>(true) is { } holder)
        {
            jointRenderers = holder.GetComponentsInChildren<HoseRenderer>(true);
        }
    }
}
