using Client.Core;

namespace Client.Player;

/// <summary>What the player here carries on their head over everything else; read at the start of the program.</summary>
public sealed class SkinInfomation : SceneSingleton<SkinInfomation>
{
    /// <summary>0 for nothing.</summary>
    public static int currentSkinID { get; private set; }

    public static void Keep(int id)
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
