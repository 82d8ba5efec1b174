using Client.Core;

namespace Client.Player;

/// <summary>The object that the local player's fighter carries on top of any head skin, such as a party hat. It is saved on this computer.</summary>
public sealed class SkinInfomation : SceneSingleton<SkinInfomation>
{
    /// <summary>0 for nothing.</summary>
    public static int currentSkinID { get; private set; }

    public static void Save(int id)
    {
        currentSkinID = id;
        Preferences.SetInt(nameof(currentSkinID), id);
    }

    protected override void Awake()
    {
        base.Awake();
        currentSkinID = Preferences.GetInt(nameof(currentSkinID));
    }
}
