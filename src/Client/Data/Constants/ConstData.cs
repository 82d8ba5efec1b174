namespace Client.Data;

public static class ConstData
{
    /// <summary>The fighter's template, for <see cref="MiscLoader"/>, in the bundle "Game/Character".</summary>
    public static string CHARACTER_PATH => "Game/Character/Character.template";
}
