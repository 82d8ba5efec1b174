namespace Client.App;

/// <summary>The scripts note here whether the player has logged in.</summary>
public sealed class Account : ScriptBehaviour
{
    public static bool _HasLogin { get; set; }

    public static bool HasLogin => _HasLogin;
}
