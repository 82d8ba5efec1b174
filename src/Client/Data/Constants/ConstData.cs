namespace Client.Data;

public static class ConstData
{
    /// <summary>The path of the fighter's template, which <see cref="MiscLoader"/> loads from the folder "Game/Character".</summary>
    public static string CHARACTER_PATH => "Game/Character/Character.template";
}
