namespace Client.Hud;

/// <summary>Marks the position of the crowns in templates.</summary>
public sealed class UISortKingNum : ScriptBehaviour
{
    public static UISortKingNum? ins { get => field.Alive(); set; }
}
