namespace Client.Data;

public static class ConstData
{
    /// <summary>The path of the fighter's template below "Misc", for <see cref="MiscLoader"/>.</summary>
    public static string CHARACTER_PATH => "Game/Character/Character.template";
}
