namespace Client.Data;

public static class ConstData
{
    /// <summary>The character's template, in the folder "Game/Character" of <see cref="MiscLoader"/>.</summary>
    public static string CHARACTER_PATH => "Game/Character/Character.template";
}
