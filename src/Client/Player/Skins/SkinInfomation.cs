using Client.Core;

namespace Client.Player;

/// <summary>The object that the local player's character carries on the head, above everything else; loaded when the game starts.</summary>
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
