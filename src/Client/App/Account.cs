namespace Client.App;

/// <summary>Whether the player has logged in. The scripts set it.</summary>
public sealed class Account : ScriptBehaviour
{
    public static bool _HasLogin { get; set; }

    public static bool HasLogin => _HasLogin;
}
